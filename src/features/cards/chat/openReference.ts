import { showReferencePreview } from '#features/cards/attachments';
import type { CardMessageReference } from '#features/cards/core';
import type { ThreadChatPageState } from './ThreadChatPageState';

/** Shows what a message quotes; from there the user can go to the original, or take the quote away. */
export function openReference(
  chat: ThreadChatPageState,
  reference: CardMessageReference,
  remove: () => unknown,
): Promise<boolean> {
  const isHere = reference.threadId === chat.thread.peek().id;
  const locate = isHere ? () => chat.jumpToMessage(reference.messageId) : undefined;
  return chat.run(() => showReferencePreview(chat.services, reference, { locate, remove }));
}
