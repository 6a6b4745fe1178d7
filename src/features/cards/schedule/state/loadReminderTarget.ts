import type { CardMessage, CardsRepository, StoredReminder } from '#features/cards/core';
import type { ReminderTarget } from '#features/cards/reminders/store';

/** The card and item as they are stored now. Null when one of them is gone meanwhile. */
export async function loadReminderTarget(
  cards: CardsRepository,
  { cardId, item: reminded }: StoredReminder,
): Promise<ReminderTarget | null> {
  const card = await cards.loadThread(cardId);
  const item: CardMessage | null = reminded && (await cards.loadMessage(cardId, reminded.id));
  return card && (item || !reminded) ? { card, item } : null;
}
