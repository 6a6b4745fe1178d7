import {
  type AttachmentItemActions,
  openFileAttachmentPreview,
  openMediaViewerForItems,
  showLocationSheet,
} from '#features/cards/attachments';
import type { CardMessage } from '#features/cards/core';
import { confirmAndDelete } from './confirmAndDelete';
import type { ThreadChatPageState } from './ThreadChatPageState';

/** Shows the photo, video, file or place of a message. */
export async function openChatAttachment(
  chat: ThreadChatPageState,
  message: CardMessage,
  tile: Element,
): Promise<void> {
  const actions = chatAttachmentActions(chat);
  if (message.attachment?.type === 'file') return openFileAttachmentPreview(chat.services, message, actions);
  if (message.attachment?.type === 'location') return showLocationSheet(chat.services, message.attachment);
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
