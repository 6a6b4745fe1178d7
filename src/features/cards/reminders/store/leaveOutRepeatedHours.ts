import type { StoredReminder } from '#features/cards/core';
import type { ReminderLists } from './ReminderLists';
import { isRepeating } from './reminderOccurrences';
import type { MomentHere } from './zoneChange';

/**
 * A reminder keeps its time by the clock on the wall. After a journey that is another moment than the one at which it
 * rang: to the west it would ring once more, to the east it would stand in the schedule twice.
 */
export function leaveOutRepeatedHours(
  lists: ReminderLists,
  reminders: ReadonlyMap<string, StoredReminder>,
  now: number,
  momentHere: MomentHere,
): void {
  for (const [key, reminder] of reminders) {
    const waiting = new Set(lists.queue(key).map(({ at }) => at));
    const notWaiting = lists.times('history', key).filter((at) => !waiting.has(at));
    if (!isRepeating(reminder)) lists.setTimes('history', key, notWaiting); // What did not ring yet has its time here.
    const rung = notWaiting.filter((at) => at <= now);
    const repeated = rung
      .slice(-2)
      .map(momentHere)
      .filter((at) => !rung.includes(at));
    if (repeated.length > 0) lists.setTimes('skipped', key, [...lists.times('skipped', key), ...repeated]);
  }
}
