import './ChatTopBar.css';
import chevron from 'icon:f7:chevron-left';
import close from 'icon:ic:round-close';
import settings from 'icon:ic:round-more-horiz';
import { allTexts } from '#l10n/later';
import { IconButton, InlineEdit } from '#ui_kit';
import type { ThreadChatPageState } from './state/ThreadChatPageState';

interface ChatTopBarProps {
  readonly chat: ThreadChatPageState;
  readonly onOpenSettings: () => void;
}

/** Names the conversation, or how many of its messages are chosen. */
export function ChatTopBar({ chat, onOpenSettings }: ChatTopBarProps) {
  const t = allTexts.value;
  const { selection, thread, services } = chat;
  if (selection.isActive.value) {
    const count = selection.count.value;
    return (
      <header class="chat-top-bar">
        <IconButton icon={close} label={t.exitSelection} onPress={() => selection.end()} />
        <h1 class="chat-top-bar-title text-title" aria-live="polite">
          {count === 0 ? t.selectMessages : t.selectedCount(count)}
        </h1>
      </header>
    );
  }
  return (
    <header class="chat-top-bar">
      <IconButton icon={chevron} iconSize={24} isMirrored label={t.back} onPress={() => services.navigator.back()} />
      <div class="chat-top-bar-title text-title-large">
        <InlineEdit
          label={t.untitledChat}
          value={thread.value.title}
          onType={(text, textBefore) => void chat.keepDraft({ place: 'title', text, textBefore })}
          onSubmit={(title, titleBefore) => void chat.card.rename(title, titleBefore)}
        />
      </div>
      <IconButton icon={settings} iconSize={24} label={t.conversationSettings} onPress={onOpenSettings} />
    </header>
  );
}
