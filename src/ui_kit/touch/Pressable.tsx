import './Pressable.css';
import type { ButtonHTMLAttributes } from 'preact';
import { hapticTapIfEnabled } from './haptics';

export interface PressableProps extends Omit<ButtonHTMLAttributes, 'onClick' | 'class'> {
  /** Gets the button, for what opens beside it. */
  readonly onPress: ((button: HTMLButtonElement) => void) | undefined;
  readonly class?: string;
  /** `dim` fades the whole control while it is pressed, `fill` darkens its ground as rows do. */
  readonly feedback?: 'dim' | 'fill' | 'none';
}

/** What every button of the app is made of: a tap is felt and seen, then it acts. */
export function Pressable({ onPress, feedback = 'dim', class: name = '', ...attributes }: PressableProps) {
  const press = (event: MouseEvent & { readonly currentTarget: HTMLButtonElement }) => {
    hapticTapIfEnabled();
    onPress?.(event.currentTarget);
  };
  return <button type="button" {...attributes} class={`pressable pressable-${feedback} ${name}`} onClick={press} />;
}
