import { type ReadonlySignal, signal } from '@preact/signals';
import type { KeyboardInset } from '#platform';

const inset = signal(0);

/** What the keyboard covers of the page, in pixels; style sheets read `--keyboard-inset`. */
export const keyboardInset: ReadonlySignal<number> = inset;

/** `app` connects the device once. */
export function connectKeyboardInset(port: KeyboardInset): void {
  port.onChange((next) => {
    const isOpenedOrClosed = inset.value > 0 !== next > 0;
    if (!isOpenedOrClosed && Math.abs(next - inset.value) < 0.5) return;
    inset.value = next;
    document.documentElement.style.setProperty('--keyboard-inset', `${next}px`);
  });
}
