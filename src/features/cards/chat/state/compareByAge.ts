import type { CardMessage } from '#features/cards/core';

/** The order of a conversation: the oldest first. */
export function compareByAge(a: CardMessage, b: CardMessage): number {
  return a.createdAt.micros - b.createdAt.micros || (a.id < b.id ? -1 : 1);
}
