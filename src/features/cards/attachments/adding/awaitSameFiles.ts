import { CardAttachment, type CardsRepository } from '#features/cards/core';

/** Cards in which only some of the chosen files are, because the app had ended meanwhile. */
const incompleteCards = new Set<string>();

/** The user is told to choose the missing files again, and will choose the others with them. */
export function awaitSameFiles(threadId: string): void {
  incompleteCards.add(threadId);
}

/** The files that need not come in once more with the next choice. */
export async function takeKnownFiles(cards: CardsRepository, threadId: string): Promise<ReadonlySet<string>> {
  if (!incompleteCards.delete(threadId)) return new Set();
  const items = await cards.loadMessages(threadId);
  return new Set(items.flatMap(({ attachment }) => CardAttachment.referencedBlobHashes(attachment)));
}
