import { showReferencePreview } from '#features/cards/attachments';
import type { CardMessageReference } from '#features/cards/core';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';

/** Shows what a message quotes; from there the user can go to the original, or take the quote away. */
export function openReference(
  chat: ThreadChatPageState,
  reference: CardMessageReference,
  remove: () => unknown,
): Promise<boolean> {
  const locate = () => chat.jumpToMessage(reference.messageId);
  return chat.run(() => showReferencePreview(chat.services, chat.thread.peek().id, reference, { locate, remove }));
}
