import alarm from 'icon:ic:outline-alarm';
import type { CardMessage, CardThread } from '#features/cards/core';
import { texts } from '#l10n';
import { askChoice, showFloatingSnackBar } from '#ui_kit';
import type { ReminderServices } from './ReminderServices';
import { isReminderPending } from './shownReminder';

type Services = Pick<ReminderServices, 'navigator' | 'reminders'>;

export interface RemindingCard {
  readonly card: CardThread;
  readonly items: readonly CardMessage[];
}

/** Whether the card or one of its items has a reminder that is still to come. */
export function hasPendingReminder(services: Pick<Services, 'reminders'>, { card, items }: RemindingCard): boolean {
  return [null, ...items].some((item) => isReminderPending(services, { card, item }));
}

/**
 * Asks what becomes of reminders that are still to come before their cards are archived, and clears them when the user
 * wants that. False when the cards stay where they are.
 */
export async function askArchiveWithReminder(services: Services, cards: readonly RemindingCard[]): Promise<boolean> {
  if (!cards.some((card) => hasPendingReminder(services, card))) return true;
  const t = texts.value;
  const choice = await askChoice<'clear' | 'keep'>(services.navigator, {
    icon: alarm,
    title: cards.length > 1 ? t.cardArchive : t.archiveNoteTitle,
    message: cards.length > 1 ? t.reminderArchiveManyPrompt : t.reminderArchivePendingPrompt,
    choices: [
      { answer: 'clear', label: t.reminderClearAll },
      { answer: 'keep', label: t.reminderKeepAll },
    ],
  });
  if (choice !== 'clear') return choice === 'keep';
  const results = await Promise.all(cards.map(({ card }) => services.reminders.clearAllCardReminders(card.id)));
  if (!results.includes('failed')) return true;
  showFloatingSnackBar(t.failedToClearReminder);
  return false;
}
