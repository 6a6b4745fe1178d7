import './CardChatMessageRow.css';
import check from 'icon:ic:round-check';
import { useComputed } from '@preact/signals';
import { useRef } from 'preact/hooks';
import { messageLabel, referenceLabel } from '#features/cards/appearance';
import type { CardMessage } from '#features/cards/core';
import { Checkbox, Icon, Pressable, ReferenceChip, usePressAndHold } from '#ui_kit';
import { ChatAvatar } from './ChatAvatar';
import { ChatBubbleContent } from './ChatBubbleContent';
import type { ChatMessage } from './ChatMessages';
import { chatTimeText, hasTimeChip } from './chatTimeText';
import { isEmojiOnly } from './isEmojiOnly';
import { openReference } from './openReference';
import type { ThreadChatPageState } from './ThreadChatPageState';

interface CardChatMessageRowProps {
  readonly item: ChatMessage;
  /** The next older message. */
  readonly previous: ChatMessage | undefined;
  readonly chat: ThreadChatPageState;
}

/** One message with all that belongs to it. Messages that one side wrote within a minute stand close together. */
export function CardChatMessageRow({ item, previous, chat }: CardChatMessageRowProps) {
  const message = item.message.value;
  const before = previous?.message.value ?? null;
  const isSelecting = chat.selection.isActive.value;
  const isSelected = useComputed(() => chat.selection.has(item.id)).value;
  const isHighlighted = useComputed(() => chat.highlightedId.value === item.id).value;
  const hasChip = hasTimeChip(message.createdAt, before?.createdAt ?? null);
  const isFirst = hasChip || before?.author !== message.author || minuteOf(before) !== minuteOf(message);
  const { reference } = message;
  const { showAvatars } = chat.settings.value;
  return (
    <li
      class="chat-message"
      data-message={item.id}
      data-author={message.author}
      data-first={isFirst}
      data-avatars={showAvatars}
      data-new={item.isNew}
      data-completed={message.isCompleted}
      data-selecting={isSelecting}
      data-selected={isSelected}
      data-highlighted={isHighlighted}
    >
      {hasChip && <time class="chat-time-chip">{chatTimeText(message.createdAt, chat.services.clock.now())}</time>}
      <div class="chat-message-line">
        {showAvatars && (
          <span class="chat-message-avatar">{isFirst && <ChatAvatar author={message.author} chat={chat} />}</span>
        )}
        <ChatBubble message={message} chat={chat} />
        {message.type === 'todo' && (
          <span class="chat-message-tick">
            <Checkbox
              label={message.content}
              checked={message.isCompleted}
              onChange={() => void chat.toggleCompleted(message)}
            />
          </span>
        )}
      </div>
      {reference && (
        <div class="chat-message-quote">
          <ReferenceChip
            text={referenceLabel(reference)}
            onOpen={() => void openReference(chat, reference, () => chat.changeMessage(item.id, { reference: null }))}
          />
        </div>
      )}
      {isSelecting && (
        <Pressable
          class="chat-message-selector"
          feedback="none"
          aria-pressed={isSelected}
          aria-label={messageLabel(message)}
          onPress={() => chat.selection.toggle(message)}
        >
          <span class="chat-selection-badge">{isSelected && <Icon icon={check} size={13} />}</span>
        </Pressable>
      )}
    </li>
  );
}

function ChatBubble({ message, chat }: { readonly message: CardMessage; readonly chat: ThreadChatPageState }) {
  const bubble = useRef<HTMLDivElement>(null);
  const openMenu = () => {
    if (bubble.current) chat.openMenu(message.id, bubble.current.getBoundingClientRect());
  };
  const press = usePressAndHold(openMenu);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: It holds links, which a button must not.
    <div
      {...press}
      ref={bubble}
      class="chat-bubble"
      data-large={message.contentType === 'text' && isEmojiOnly(message.content)}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: Enter opens the menu as a tap does.
      tabIndex={0}
      onClick={openMenu}
      onKeyDown={(event) => {
        if (event.key === 'Enter' && event.target === event.currentTarget) openMenu();
      }}
    >
      <ChatBubbleContent message={message} onOpenLink={(href) => chat.services.urlLauncher.open(href)} />
    </div>
  );
}

function minuteOf(message: CardMessage | null): number {
  return message ? Math.floor(message.createdAt.micros / 60_000_000) : 0;
}
