import {
  type AttachmentItemActions,
  openFileAttachmentPreview,
  openMediaViewerForItems,
} from '#features/cards/attachments';
import type { CardMessage } from '#features/cards/core';
import { confirmAndDelete } from './confirmAndDelete';
import type { ThreadChatPageState } from './ThreadChatPageState';

/** Shows the photo, video or file of a message. */
export async function openChatAttachment(
  chat: ThreadChatPageState,
  message: CardMessage,
  tile: Element,
): Promise<void> {
  const actions = chatAttachmentActions(chat);
  if (message.attachment?.type === 'file') return openFileAttachmentPreview(chat.services, message, actions);
  const list = tile.closest('ul, ol');
  const findTile = (id: string) => list?.querySelector(`[data-message="${CSS.escape(id)}"]`) ?? null;
  const messages = chat.messages.shown.peek().map((shown) => shown.message.peek());
  await openMediaViewerForItems(chat.services, messages, message.id, findTile, actions);
}

export function chatAttachmentActions(chat: ThreadChatPageState): AttachmentItemActions {
  return {
    quote: (message) => chat.quote(message),
    remove: (message) => confirmAndDelete(chat, message),
  };
}
