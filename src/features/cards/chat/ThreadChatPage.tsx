import './ThreadChatPage.css';
import { useSignal, useSignalEffect } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { CardPageBackground } from '#features/cards/appearance';
import { ArrivingProgress } from '#features/cards/attachments';
import { texts } from '#l10n';
import { errorText } from '#platform';
import { hasGoneOn, keepKeyboard, type OpenPage, showFloatingSnackBar, untilWordEnds } from '#ui_kit';
import { CardChatComposer } from './CardChatComposer';
import { ChatTopBar } from './ChatTopBar';
import { closeWhenGone } from './closeWhenGone';
import { CardChatMessageMenu } from './messages/CardChatMessageMenu';
import { ChatMessageList } from './messages/ChatMessageList';
import { ChatSelectionBar } from './messages/ChatSelectionBar';
import { chatBubbleStyle } from './settings/chatBubbleStyle';
import type { ThreadChatPageState } from './state/ThreadChatPageState';

interface ThreadChatPageProps {
  readonly state: ThreadChatPageState;
  readonly page: OpenPage;
  readonly onOpenSettings: () => void;
}

/** A card as a conversation of the user with themselves. */
export function ThreadChatPage({ state: chat, page, onOpenSettings }: ThreadChatPageProps) {
  useEffect(() => page.interceptBack((wasShown) => !wasShown && chat.leaveMode()), [chat, page]);
  useEffect(() => closeWhenGone(chat, page), [chat, page]);
  useSignalEffect(() => {
    const error = chat.error.value;
    if (error !== null) showFloatingSnackBar(texts.value.saveFailedWithError(errorText(error)));
  });

  const isNaming = useSignal(false);
  // Where there is nothing to read yet, the user came to write.
  useSignalEffect(() => {
    const isEmpty = chat.isLoaded.value && chat.messages.shown.peek().length === 0;
    if (!isEmpty) return;
    void untilWordEnds().then(() => {
      if (!hasGoneOn() && !chat.isMoreOpen.peek()) chat.composerField.current?.focus({ preventScroll: true });
    });
  });
  const settings = chat.settings.value;
  return (
    <main
      class="thread-chat-page"
      aria-label={chat.thread.value.title.trim() || texts.value.untitledChat}
      data-naming={isNaming.value}
      data-picture={settings.chatBackgroundImagePath !== null}
      style={chatBubbleStyle(settings)}
      onMouseDown={keepKeyboard}
      onFocusCapture={({ target }) => {
        isNaming.value = (target as Element).matches('.chat-top-bar input');
      }}
      onPointerDownCapture={({ target }) => {
        if (!(target as Element).closest('.chat-menu')) chat.dismissMenu();
      }}
    >
      <CardPageBackground
        reference={settings.chatBackgroundImagePath}
        colorValue={settings.chatBackgroundColorValue}
        files={chat.services.files}
      />
      <ChatTopBar chat={chat} onOpenSettings={onOpenSettings} />
      <ChatMessageList chat={chat} />
      <ArrivingProgress threadId={chat.thread.value.id} />
      {chat.selection.isActive.value ? <ChatSelectionBar chat={chat} /> : <CardChatComposer chat={chat} />}
      <CardChatMessageMenu chat={chat} />
    </main>
  );
}
