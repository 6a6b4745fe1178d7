import type { CardReminder } from '#features/cards/core';
import { dayMillis, minuteMillis } from '#platform';
import { reminderOccurrences } from './reminderOccurrences';

const plannedCount = 16;
const plannedMillis = 60 * dayMillis;

/** What the user changed about single occurrences of a repeating reminder. */
export interface ChangedOccurrences {
  /** Starts of occurrences that do not come. */
  readonly skipped: ReadonlySet<number>;
  /** Times that take the place of some of those. */
  readonly snoozed: readonly number[];
}

/** When the reminder comes after `after`: at least the next 16 times and all of the 60 days that follow `now`. */
export function plannedTimes(
  reminder: CardReminder,
  { skipped, snoozed }: ChangedOccurrences,
  after: number,
  now: number,
): readonly number[] {
  const times = new Set(snoozed.filter((time) => time > after));
  let count = 0;
  for (const time of reminderOccurrences(reminder, after)) {
    if (count >= plannedCount && time > now + plannedMillis) break;
    if (time > now) count++;
    if (!skipped.has(time)) times.add(time);
  }
  return [...times].sort((a, b) => a - b);
}

/** When notifications ring for it. A calendar that only this app knows has its alerts ring here. */
export function ringTimes(
  reminder: CardReminder,
  changed: ChangedOccurrences,
  planned: readonly number[],
  ringsCalendar: boolean,
): readonly number[] {
  const { reminderToAlarm, reminderToCalendar, recurrenceRule } = reminder;
  const alertMinutes = recurrenceRule?.alertMinutesBefore ?? 0;
  const hasAlert = reminderToCalendar && ringsCalendar && alertMinutes >= 0;
  const times = new Set<number>();
  for (const time of planned) {
    if (changed.skipped.has(time)) continue; // A day that is shown, and rang before a journey.
    if (reminderToAlarm) times.add(time);
    if (!hasAlert) continue;
    const isSnoozed = changed.snoozed.includes(time);
    times.add(isSnoozed ? time : time - alertMinutes * minuteMillis); // Also of a whole day: nobody wants it at midnight.
  }
  return [...times].sort((a, b) => a - b);
}
