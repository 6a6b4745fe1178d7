import { isRepeating, type ReminderTarget } from '#features/cards/reminders/store';
import { passedMinutes } from './passedMinutes';
import type { ReminderServices } from './service/ReminderServices';
import { reminderGlanceText } from './service/reminderTimeText';

/** What the user sees of a reminder. */
export interface ShownReminder {
  /** "Tomorrow 09:00" */
  readonly when: string;
  /** It is still to come. */
  readonly isPending: boolean;
  readonly isRepeating: boolean;
}

/** Null without a reminder. Whoever calls it in a computed value follows the time, too. */
export function shownReminder(
  { reminders, clock }: Pick<ReminderServices, 'reminders' | 'clock'>,
  target: ReminderTarget,
): ShownReminder | null {
  const reminder = target.item ?? target.card;
  if (!reminder.reminderAt) return null;
  passedMinutes.value;
  const [next] = reminders.listReminderTimes(target, false);
  const time = next ?? reminders.listReminderTimes(target, true).at(-1) ?? reminder.reminderAt;
  return {
    when: reminderGlanceText(time, clock.now(), reminder.recurrenceRule?.isAllDay ?? false),
    isPending: next !== undefined,
    isRepeating: isRepeating(reminder),
  };
}

/** Whether a reminder is still to come, so that the user has to say what becomes of it. */
export function isReminderPending({ reminders }: Pick<ReminderServices, 'reminders'>, target: ReminderTarget): boolean {
  return (target.item ?? target.card).reminderAt !== null && reminders.listReminderTimes(target, false).length > 0;
}
