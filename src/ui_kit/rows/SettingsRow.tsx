import chevron from 'icon:ic:round-chevron-right';
import type { ComponentChild } from 'preact';
import { Icon, type IconShape } from '../marks/Icon';
import { Pressable } from '../touch/Pressable';
import { SettingsRowHead } from './SettingsRowHead';

interface SettingsRowProps {
  readonly icon?: IconShape;
  readonly title: string;
  readonly subtitle?: string | undefined;
  /** The present setting, in a few words. */
  readonly value?: string | undefined;
  readonly trailing?: ComponentChild;
  readonly isEnabled?: boolean;
  readonly isDestructive?: boolean;
  /** False when a press does something at once instead of opening more. */
  readonly hasChevron?: boolean;
  /** Without it the row only shows something. */
  readonly onPress?: () => void;
}

/** A row of a `GroupedCard` that opens something. */
export function SettingsRow(props: SettingsRowProps) {
  const { icon, title, subtitle, value, trailing, isEnabled = true, hasChevron = true, onPress } = props;
  const content = (
    <>
      <SettingsRowHead icon={icon} title={title} subtitle={subtitle} />
      {trailing}
      {value && <span class="settings-row-value">{value}</span>}
      {onPress && isEnabled && hasChevron && (
        <span class="settings-row-chevron">
          <Icon icon={chevron} size={18} isMirrored />
        </span>
      )}
    </>
  );
  const classes = props.isDestructive ? 'settings-row settings-row-destructive' : 'settings-row';
  if (!onPress)
    return (
      <div class={classes} aria-disabled={!isEnabled}>
        {content}
      </div>
    );
  return (
    <Pressable
      feedback="fill"
      class={classes}
      aria-disabled={!isEnabled} // One that is disabled loses the focus, also while it is only busy.
      onPress={isEnabled ? onPress : undefined}
    >
      {content}
    </Pressable>
  );
}
