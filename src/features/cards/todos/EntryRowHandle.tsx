import './EntryRowHandle.css';
import lines from 'icon:f7:line-horizontal-3';
import { texts } from '#l10n';
import { Icon, Pressable } from '#ui_kit';

interface EntryRowHandleProps {
  readonly name: string;
  readonly onPress: (button: HTMLButtonElement) => void;
}

/** Held, it carries its row; a tap opens the row's menu. */
export function EntryRowHandle({ name, onPress }: EntryRowHandleProps) {
  return (
    <Pressable
      class="entry-row-handle"
      data-row-hold={240}
      aria-haspopup="dialog"
      aria-label={`${texts.value.more}: ${name}`}
      onPress={onPress}
    >
      <Icon icon={lines} size={18} />
    </Pressable>
  );
}
