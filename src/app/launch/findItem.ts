import type { CardsRepository, CardThread } from '#features/cards/core';
import type { CardSearchMatch } from '#features/cards/overview';

interface FoundItem {
  readonly thread: CardThread;
  /** Null opens the card at its beginning. */
  readonly match: CardSearchMatch | null;
}

/** Where to open a card so that one of its items is in sight. Null when the card is gone. */
export async function findItem(
  cards: CardsRepository,
  threadId: string,
  itemId: string | null,
): Promise<FoundItem | null> {
  const thread = await cards.loadThread(threadId);
  const item = itemId ? await cards.loadMessage(threadId, itemId) : null;
  const groupIds = item?.groupId?.trim() ? [item.groupId.trim()] : [];
  return thread && { thread, match: item && { query: '', itemIds: [item.id], groupIds } };
}
