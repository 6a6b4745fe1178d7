import alarm from 'icon:ic:outline-alarm';
import type { CardMessage, CardThread } from '#features/cards/core';
import { texts } from '#l10n';
import { askChoice, showFloatingSnackBar } from '#ui_kit';
import type { BringBackReminders } from './service/CardReminders';
import type { ReminderServices } from './service/ReminderServices';
import { isReminderPending } from './shownReminder';

type Services = Pick<ReminderServices, 'navigator' | 'reminders'>;

export interface RemindingCard {
  readonly card: CardThread;
  readonly items: readonly CardMessage[];
}

/** What has to be known and asked before cards go to the archive or to the trash. */
export interface RemindersOfCards {
  /** Whether any of them has a reminder that is still to come. */
  arePending(cards: readonly RemindingCard[]): boolean;
  /** As `askArchiveWithReminder`. */
  askBeforeArchiving(cards: readonly RemindingCard[]): Promise<BringBackReminders | null>;
}

/** Whether the card or one of its items has a reminder that is still to come. */
export function hasPendingReminder(services: Pick<Services, 'reminders'>, { card, items }: RemindingCard): boolean {
  return [null, ...items].some((item) => isReminderPending(services, { card, item }));
}

/**
 * Asks what becomes of reminders that are still to come before their cards are archived, and clears them when the user
 * wants that. Gives what brings them back; null when the cards stay where they are.
 */
export async function askArchiveWithReminder(
  services: Services,
  cards: readonly RemindingCard[],
): Promise<BringBackReminders | null> {
  const bringNothingBack = async () => {};
  if (!cards.some((card) => hasPendingReminder(services, card))) return bringNothingBack;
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
  if (choice !== 'clear') return choice === 'keep' ? bringNothingBack : null;
  try {
    return await services.reminders.clearAllCardReminders(cards.map(({ card }) => card.id));
  } catch (error) {
    console.error('The reminders could not be cleared', error);
    showFloatingSnackBar(t.failedToClearReminder);
    return null;
  }
}
