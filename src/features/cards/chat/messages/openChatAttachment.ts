import { type AttachmentItemActions, openAttachment } from '#features/cards/attachments';
import type { CardMessage } from '#features/cards/core';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';
import { confirmAndDelete } from './confirmAndDelete';

/** Shows the photo, video, file or place of a message. */
export async function openChatAttachment(
  chat: ThreadChatPageState,
  message: CardMessage,
  tile: Element,
): Promise<void> {
  const list = tile.closest('ul, ol');
  const findTile = (id: string) => list?.querySelector(`[data-message="${CSS.escape(id)}"]`) ?? null;
  const items = chat.messages.shown.peek().map((shown) => shown.message.peek());
  await openAttachment(chat.services, message, { items, findTile, actions: chatAttachmentActions(chat) });
}

export function chatAttachmentActions(chat: ThreadChatPageState): AttachmentItemActions {
  return {
    quote: (message) => chat.quote(message),
    remove: (message) => confirmAndDelete(chat, message),
  };
}
