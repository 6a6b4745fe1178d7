import type { StoredReminder } from '#features/cards/core';
import type { MomentHere } from '#platform';
import type { ReminderLists } from './ReminderLists';
import { isRepeating } from './reminderOccurrences';
import { ringTimes } from './ringTimes';

/**
 * A reminder keeps its time by the clock on the wall. After a journey that is another moment than the one at which it
 * rang: to the west it would ring once more, to the east it would stand in the schedule twice. What was left out before
 * stays so, also on the next flight.
 */
export function leaveOutRepeatedHours(
  lists: ReminderLists,
  reminders: ReadonlyMap<string, StoredReminder>,
  lastRound: number,
  now: number,
  momentHere: MomentHere,
  ringsCalendar: boolean,
): void {
  for (const [key, reminder] of reminders) {
    const changed = lists.changedOccurrencesOf(reminder);
    const waiting = new Set(lists.queue(key).map(({ at }) => at));
    const isWaiting = (at: number) =>
      ringTimes(reminder, changed, [at], ringsCalendar).some((time) => waiting.has(time));
    const history = lists.times('history', key);
    const notWaiting = history.filter((at) => !isWaiting(at));
    const kept = isRepeating(reminder) ? history : notWaiting; // What did not ring yet has its time here.
    const rung = notWaiting.filter((at) => at <= now);
    // Of what rang before the last round, no more than two times can come again.
    const repeated = rung.filter((_, index) => (rung[index + 2] ?? Number.POSITIVE_INFINITY) > lastRound);
    const leftOut = [...lists.times('skipped', key), ...repeated].map(momentHere);
    if (reminder.recurrenceRule?.isAllDay && !reminder.reminderToAlarm) {
      // It has a day and no hour: that day is shown here, too, and only does not ring again.
      lists.setTimes('history', key, kept.map(momentHere));
      lists.setTimes('skipped', key, leftOut);
    } else {
      lists.setTimes('history', key, kept);
      lists.setTimes(
        'skipped',
        key,
        leftOut.filter((at) => !rung.includes(at)),
      );
    }
  }
}
