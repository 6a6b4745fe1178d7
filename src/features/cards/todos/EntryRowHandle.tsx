import './EntryRowHandle.css';
import dots from 'icon:ic:round-drag-indicator';
import { texts } from '#l10n';
import { Icon, Pressable } from '#ui_kit';

interface EntryRowHandleProps {
  readonly name: string;
  /** That of the entry's group. */
  readonly color: string | undefined;
  readonly onPress: (button: HTMLButtonElement) => void;
}

/** Held, it carries its row; a tap opens the row's menu. */
export function EntryRowHandle({ name, color, onPress }: EntryRowHandleProps) {
  return (
    <Pressable
      class="entry-row-handle"
      style={{ color: color && `color-mix(in srgb, ${color} 65%, var(--color-on-surface))` }}
      data-row-hold={240}
      aria-haspopup="dialog"
      aria-label={`${texts.value.more}: ${name}`}
      onPress={onPress}
    >
      <Icon icon={dots} size={20} />
    </Pressable>
  );
}
