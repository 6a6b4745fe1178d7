import './Button.css';
import type { ComponentChild } from 'preact';
import { Icon, type IconShape } from '../marks/Icon';
import { Pressable } from '../touch/Pressable';

interface ButtonProps {
  readonly label: string;
  readonly onPress: () => void;
  /** One `filled` button a screen at most; `tinted` stands beside it, `plain` is text alone. */
  readonly look?: 'filled' | 'tinted' | 'plain';
  readonly isDestructive?: boolean;
  readonly isDisabled?: boolean;
  readonly isWide?: boolean;
  /** For what makes something: a double tap makes one. */
  readonly isOnce?: boolean;
  readonly icon?: IconShape;
  readonly trailing?: ComponentChild;
}

export function Button(props: ButtonProps) {
  const { label, look = 'filled', icon, trailing } = props;
  const onPress = () => props.onPress(); // Without the pressed button, which `page.close` would take for the answer.
  const classes = ['button', `button-${look}`];
  if (props.isDestructive) classes.push('button-destructive');
  if (props.isWide) classes.push('button-wide');
  return (
    <Pressable
      class={classes.join(' ')}
      disabled={props.isDisabled ?? false}
      data-once={props.isOnce || undefined}
      onPress={onPress}
    >
      {icon && <Icon icon={icon} size={18} />}
      <span class="button-label">{label}</span>
      {trailing}
    </Pressable>
  );
}
