import './ChatBubbleContent.css';
import file from 'icon:ic:outline-insert-drive-file';
import place from 'icon:ic:outline-place';
import { messageLabel } from '#features/cards/appearance';
import { AttachmentTransferBadge, AttachmentView } from '#features/cards/attachments';
import type { CardMessage } from '#features/cards/core';
import { formatDate } from '#l10n';
import { hasLongLine, Icon, LinkedText, textSegments } from '#ui_kit';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';
import { openChatAttachment } from './openChatAttachment';

interface ChatBubbleContentProps {
  readonly message: CardMessage;
  readonly chat: ThreadChatPageState;
}

export function ChatBubbleContent({ message, chat }: ChatBubbleContentProps) {
  const { contentType, attachment, content } = message;
  const { files, navigator, urlLauncher } = chat.services;
  if (isWritten(message)) {
    return (
      <p class="chat-bubble-text" dir="auto" data-long-line={hasLongLine(content) || undefined}>
        <LinkedText segments={textSegments(content)} onOpenLink={(href) => urlLauncher.open(href)} />
      </p>
    );
  }
  if (attachment && hasOwnLook(message)) {
    const open = (tile: Element) => void openChatAttachment(chat, message, tile);
    const label = `${messageLabel(message)}, ${formatDate(message.createdAt, 'Hm')}`;
    return (
      <>
        <AttachmentView attachment={attachment} label={label} files={files} onOpen={open} />
        <AttachmentTransferBadge attachment={attachment} navigator={navigator} />
      </>
    );
  }
  return (
    <span class="chat-bubble-media">
      <Icon icon={contentType === 'location' ? place : file} size={20} />
      <span dir="auto">{messageLabel(message)}</span>
    </span>
  );
}

/** The content of all others is a name, such as that of a file. */
export function isWritten({ contentType }: CardMessage): boolean {
  return contentType === 'text' || contentType === 'link';
}

/** Photos, videos, recordings, files and places are shown as what they are. */
export function hasOwnLook({ contentType, attachment }: CardMessage): boolean {
  return attachment?.type === contentType && contentType !== 'link';
}
