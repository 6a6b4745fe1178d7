import type { CardThread } from '#features/cards/core';

/** The natural order: pinned cards first, then those placed or made last. */
export function compareCardsForList(a: CardThread, b: CardThread): number {
  if (a.isPinned !== b.isPinned) return a.isPinned ? -1 : 1;
  return b.sortIndex - a.sortIndex || b.updatedAt.micros - a.updatedAt.micros;
}
