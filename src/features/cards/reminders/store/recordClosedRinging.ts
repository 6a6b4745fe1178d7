/*
 * Settles, for each reminder, which queued notifications have rung. Their ids are matched against
 * the queue, ring times are turned back into starts of occurrences, those that passed join the
 * history, and the queue keeps only the rest. Both lists change in place through `lists`.
 */
import type { StoredReminder } from '#features/cards/core';
import { type MomentHere, minuteMillis } from '#platform';
import type { ReminderLists } from './ReminderLists';
import { isOccurrenceOf } from './reminderOccurrences';

/** Before a journey counts, the lists have to know what rang there while the app was closed: it waits no longer. */
export function recordClosedRinging(
  lists: ReminderLists,
  reminders: ReadonlyMap<string, StoredReminder>,
  rungIds: ReadonlySet<number>,
  now: number,
  momentHere: MomentHere,
): void {
  for (const [key, reminder] of reminders) {
    const queue = lists.queue(key);
    const rung = queue.filter(({ id }) => rungIds.has(id)).map(({ at }) => at);
    if (rung.length === 0) continue;
    const { reminderToAlarm, recurrenceRule } = reminder;
    // An alert rings ahead of its start: with 10 minutes, one that rang at 08:50 belongs to the
    // occurrence at 09:00.
    const aheadMillis = reminderToAlarm ? 0 : (recurrenceRule?.alertMinutesBefore ?? 0) * minuteMillis;
    const starts = rung.map((at) => at + aheadMillis);
    // A start still ahead stays out of the history, though its alert leaves the queue.
    const passed = starts.filter((at) => at <= now && isOccurrenceOf(reminder, momentHere(at)));
    lists.setTimes('history', key, [...lists.times('history', key), ...passed]);
    const waiting = queue.map(({ at }) => at).filter((at) => !rung.includes(at));
    lists.setQueue(key, waiting);
  }
}
