import type { CardsRepository, CardThread } from '#features/cards/core';

let isAsked = false;

/**
 * Asks the browser never to clear the notes away. Some then ask their user, who will see the point after having written in
 * a card; `opened` is that card as it was before.
 */
export async function askForLastingStorage(cards: CardsRepository, opened: CardThread): Promise<void> {
  if (isAsked) return;
  const left = await cards.loadThread(opened.id).catch(() => null); // Another tab may have it now.
  if (!left || left.updatedAt.micros === opened.updatedAt.micros) return;
  isAsked = true;
  await navigator.storage.persist?.();
}
