import type { StoredReminder } from '#features/cards/core';
import type { ReminderLists } from './ReminderLists';
import { isRepeating } from './reminderOccurrences';
import type { MomentHere } from './zoneChange';

/**
 * A reminder keeps its time by the clock on the wall. After a journey that is another moment than the one at which it
 * rang: to the west it would ring once more, to the east it would stand in the schedule twice. What was left out before
 * stays so, also on the next flight.
 */
export function leaveOutRepeatedHours(
  lists: ReminderLists,
  reminders: ReadonlyMap<string, StoredReminder>,
  now: number,
  momentHere: MomentHere,
): void {
  for (const [key, reminder] of reminders) {
    if (reminder.recurrenceRule?.isAllDay && !reminder.reminderToAlarm) {
      // It has a day and no hour.
      for (const list of ['history', 'skipped'] as const)
        lists.setTimes(list, key, lists.times(list, key).map(momentHere));
      continue;
    }
    const waiting = new Set(lists.queue(key).map(({ at }) => at));
    const notWaiting = lists.times('history', key).filter((at) => !waiting.has(at));
    if (!isRepeating(reminder)) lists.setTimes('history', key, notWaiting); // What did not ring yet has its time here.
    const rung = notWaiting.filter((at) => at <= now);
    const leftOut = [...lists.times('skipped', key), ...rung.slice(-2)].map(momentHere);
    lists.setTimes(
      'skipped',
      key,
      leftOut.filter((at) => !rung.includes(at)),
    );
  }
}
