import {
  type CardMessage,
  type CardThread,
  messageReminderKey,
  type StoredReminder,
  threadReminderKey,
} from '#features/cards/core';

/** What a reminder hangs on: one entry of a card, or the card itself. */
export interface ReminderTarget {
  readonly card: CardThread;
  readonly item: CardMessage | null;
}

/** Where a reminder is stored; without an item, on the card itself. */
export interface ReminderPlace {
  readonly cardId: string;
  readonly itemId: string | null;
}

export function placeOf({ card, item }: ReminderTarget): ReminderPlace {
  return { cardId: card.id, itemId: item?.id ?? null };
}

/** Names the reminder in stored lists and in its notifications. */
export function reminderKeyAt({ cardId, itemId }: ReminderPlace): string {
  return itemId === null ? threadReminderKey(cardId) : messageReminderKey(cardId, itemId);
}

export function reminderKeyOf(target: ReminderTarget): string {
  return reminderKeyAt(placeOf(target));
}

export function keyOfStored({ cardId, item }: StoredReminder): string {
  return reminderKeyAt({ cardId, itemId: item?.id ?? null });
}
