import type { CardMessage, CardThread } from '#features/cards/core';

/** What a reminder hangs on: one entry of a card, or the card itself. */
export interface ReminderTarget {
  readonly card: CardThread;
  readonly item: CardMessage | null;
}

/** Names the reminder in stored lists and in its notifications. */
export function reminderKeyOf({ card, item }: ReminderTarget): string {
  return item ? messageReminderKey(card.id, item.id) : threadReminderKey(card.id);
}

export function threadReminderKey(cardId: string): string {
  return `thread:${cardId}`;
}

export function messageReminderKey(cardId: string, itemId: string): string {
  return `message:${cardId}:${itemId}`;
}
