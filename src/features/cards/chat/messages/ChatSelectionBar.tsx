import copy from 'icon:ic:round-content-copy';
import trash from 'icon:ic:round-delete-outline';
import forward from 'icon:ic:round-shortcut';
import { allTexts } from '#l10n/later';
import { SelectionActionBar } from '#ui_kit';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';
import { copySelectedAsText, deleteSelected, forwardSelected } from './chatSelectionActions';

/** Takes the composer's place while messages are chosen. */
export function ChatSelectionBar({ chat }: { readonly chat: ThreadChatPageState }) {
  const t = allTexts.value;
  return (
    <SelectionActionBar
      label={t.selectMessages}
      hasSelection={chat.selection.count.value > 0}
      actions={[
        { icon: forward, label: t.forward, onPress: () => void forwardSelected(chat) },
        { icon: copy, label: t.copy, onPress: () => void copySelectedAsText(chat) },
        { icon: trash, label: t.commonDelete, isDestructive: true, onPress: () => void deleteSelected(chat) },
      ]}
    />
  );
}
