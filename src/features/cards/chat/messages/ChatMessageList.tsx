import './ChatMessageList.css';
import { useRef } from 'preact/hooks';
import { texts } from '#l10n';
import { useKeptFocus } from '#ui_kit/lists';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';
import { CardChatMessageRow } from './CardChatMessageRow';
import { useChatScroll, useQuotedInSight } from './useChatScroll';

/** The conversation, the newest message at the bottom. */
export function ChatMessageList({ chat }: { readonly chat: ThreadChatPageState }) {
  const scroller = useRef<HTMLDivElement>(null);
  const shown = chat.messages.shown.value;
  useChatScroll(chat, scroller);
  useQuotedInSight(chat, scroller);
  useKeptFocus(scroller);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: A tap beside the messages only puts the keyboard away.
    // biome-ignore lint/a11y/useKeyWithClickEvents: A keyboard has its own ways to leave a field.
    <div
      ref={scroller}
      class="chat-message-scroller"
      onClick={({ target }) => {
        if ((target as Element).closest('.chat-bubble, button, input, a')) return;
        chat.isMoreOpen.value = false;
        if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
      }}
    >
      {shown.length === 0 && chat.isLoaded.value ? (
        <p class="chat-message-none">{texts.value.noMessagesYet}</p>
      ) : (
        <ol class="chat-message-list" aria-label={texts.value.chat}>
          {shown.map((item, index) => (
            <CardChatMessageRow key={item.id} item={item} previous={shown[index - 1]} chat={chat} />
          ))}
        </ol>
      )}
    </div>
  );
}
