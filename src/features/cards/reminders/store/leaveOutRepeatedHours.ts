import type { ReminderLists } from './ReminderLists';
import type { MomentHere } from './zoneChange';

/**
 * A reminder keeps its time by the clock on the wall. After a journey that is another moment than the one at which it
 * rang: to the west it would ring once more, to the east it would stand in the schedule twice.
 */
export function leaveOutRepeatedHours(
  lists: ReminderLists,
  keys: Iterable<string>,
  now: number,
  momentHere: MomentHere,
): void {
  for (const key of keys) {
    const waiting = new Set(lists.queue(key).map(({ at }) => at));
    const rung = lists.times('history', key).filter((at) => at <= now && !waiting.has(at));
    const repeated = rung
      .slice(-2)
      .map(momentHere)
      .filter((at) => !rung.includes(at));
    if (repeated.length > 0) lists.setTimes('skipped', key, [...lists.times('skipped', key), ...repeated]);
  }
}
