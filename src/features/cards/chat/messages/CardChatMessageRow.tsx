import './CardChatMessageRow.css';
import check from 'icon:ic:round-check';
import { useComputed } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { useRef } from 'preact/hooks';
import { messageLabel, referenceLabel } from '#features/cards/appearance';
import { QuotedThumbnail } from '#features/cards/attachments';
import type { CardMessage } from '#features/cards/core';
import { CardLinkPreviewsBlock } from '#features/cards/links';
import { passedMinutes, ReminderChip, shownReminder } from '#features/cards/reminders';
import { texts } from '#l10n';
import { boxInApp, Checkbox, Icon, Pressable, ReferenceChip, usePressAndHold } from '#ui_kit';
import type { ChatMessage } from '../state/ChatMessages';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';
import { ChatAvatar } from './ChatAvatar';
import { ChatBubbleContent, hasOwnLook, isWritten } from './ChatBubbleContent';
import { chatTimeText, hasTimeChip } from './chatTimeText';
import { isEmojiOnly } from './isEmojiOnly';
import { openReference } from './openReference';

interface CardChatMessageRowProps {
  readonly item: ChatMessage;
  /** The next older message. */
  readonly previous: ChatMessage | undefined;
  readonly chat: ThreadChatPageState;
}

/** One message with all that belongs to it. */
export function CardChatMessageRow({ item, previous, chat }: CardChatMessageRowProps) {
  const message = item.message.value;
  const isSelecting = chat.selection.isActive.value;
  const isSelected = useComputed(() => chat.selection.has(item.id)).value;
  const isHighlighted = useComputed(() => chat.highlightedId.value === item.id).value;
  const isLeaving = useComputed(
    () => chat.settings.value.hideCompletedTodos && chat.ticked.isLeaving(item.message.value),
  ).value;
  const { reference } = message;
  const isOtherSide = previous?.message.value.author !== message.author;
  const reminder = useComputed(() => shownReminder(chat.services, chat.reminderTarget(item.message.value))).value;
  const { showAvatars } = chat.settings.value;
  return (
    <li
      class="chat-message"
      data-message={item.id}
      data-author={message.author}
      data-avatars={showAvatars}
      data-new={item.isNew}
      data-completed={message.isCompleted}
      data-selected={isSelected}
      data-highlighted={isHighlighted}
      data-leaving={isLeaving || undefined}
    >
      {hasTimeChip(message.createdAt, previous?.message.value.createdAt ?? null) && (
        <TimeChip item={item} chat={chat} />
      )}
      <div class="chat-message-line" inert={isSelecting}>
        {showAvatars && <ChatAvatar author={message.author} chat={chat} isNamed={isOtherSide} />}
        <ChatBubble message={message} chat={chat}>
          {isSelecting && <span class="chat-selection-badge">{isSelected && <Icon icon={check} size={13} />}</span>}
        </ChatBubble>
        {message.type === 'todo' && (
          <span class="chat-message-tick">
            <Checkbox
              label={texts.value.completed} // What it belongs to was just read.
              checked={message.isCompleted}
              onChange={() => void chat.toggleCompleted(message)}
            />
          </span>
        )}
      </div>
      {reminder && (
        <div class="chat-message-reminder" inert={isSelecting}>
          <ReminderChip reminder={reminder} onPress={() => void chat.editReminder(message)} />
        </div>
      )}
      {reference && (
        <div class="chat-message-quote" inert={isSelecting}>
          <ReferenceChip
            text={referenceLabel(reference)}
            picture={
              <QuotedThumbnail
                reference={reference}
                cards={chat.services.cards}
                files={chat.services.files}
                size={30}
              />
            }
            onOpen={() => void openReference(chat, reference, () => chat.changeMessage(item.id, { reference: null }))}
          />
        </div>
      )}
      {isWritten(message) && (
        <div class="chat-message-links" inert={isSelecting}>
          <CardLinkPreviewsBlock text={message.content} isCompleted={message.isCompleted} services={chat.services} />
        </div>
      )}
      {isSelecting && (
        <Pressable
          class="chat-message-selector"
          feedback="none"
          aria-pressed={isSelected}
          aria-label={messageLabel(message)}
          onPress={() => chat.selection.toggle(message)}
        />
      )}
    </li>
  );
}

interface ChatBubbleProps {
  readonly message: CardMessage;
  readonly chat: ThreadChatPageState;
  readonly children: ComponentChildren;
}

function ChatBubble({ message, chat, children }: ChatBubbleProps) {
  const bubble = useRef<HTMLDivElement>(null);
  const openMenu = () => {
    if (bubble.current) chat.openMenu(message.id, boxInApp(bubble.current));
  };
  const press = usePressAndHold(openMenu);
  const { contentType } = message;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: It holds links, which a button must not.
    <div
      {...press}
      ref={bubble}
      class="chat-bubble"
      data-attachment={hasOwnLook(message) ? contentType : undefined}
      data-large={contentType === 'text' && isEmojiOnly(message.content)}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: Enter opens the menu as a tap does.
      tabIndex={0}
      onContextMenu={(event) => {
        const isFinger = 'pointerType' in event && event.pointerType === 'touch';
        // For a mouse, the browser's own menu opens and copies links.
        if (isFinger || !(event.target as Element).closest('a')) press.onContextMenu(event);
      }}
      onClick={({ target }) => {
        if (!(target as Element).closest('button')) openMenu();
      }}
      onKeyDown={(event) => {
        if (event.key !== 'Enter' || event.target !== event.currentTarget) return;
        event.preventDefault(); // The menu takes the focus, and this key would press its first button.
        openMenu();
      }}
    >
      <ChatBubbleContent message={message} chat={chat} />
      {children}
    </div>
  );
}

function TimeChip({ item, chat }: Pick<CardChatMessageRowProps, 'item' | 'chat'>) {
  const text = useComputed(() => {
    passedMinutes.value;
    return chatTimeText(item.message.value.createdAt, chat.services.clock.now());
  });
  return <time class="chat-time-chip">{text.value}</time>;
}
