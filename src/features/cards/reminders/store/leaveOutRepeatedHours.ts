import type { Preferences } from '#platform';
import type { ReminderLists } from './ReminderLists';

const zoneKey = 'cards_reminder_time_zone_v1';

/**
 * A reminder keeps its time by the clock on the wall. After a journey that is another moment than the one at which it
 * rang: to the west it would ring once more, to the east it would stand in the schedule twice.
 */
export function leaveOutRepeatedHours(
  preferences: Preferences,
  lists: ReminderLists,
  keys: Iterable<string>,
  now: number,
): void {
  const zone = new Intl.DateTimeFormat().resolvedOptions().timeZone;
  const zoneBefore = preferences.getText(zoneKey);
  if (zone === zoneBefore) return;
  preferences.setText(zoneKey, zone);
  if (zoneBefore === null) return;
  const wallClock = new Intl.DateTimeFormat('sv', { timeZone: zoneBefore, dateStyle: 'short', timeStyle: 'medium' });
  for (const key of keys) {
    const waiting = new Set(lists.queue(key).map(({ at }) => at));
    const rung = lists.times('history', key).filter((at) => at <= now && !waiting.has(at));
    const repeated = rung
      .slice(-2)
      .map((at) => Date.parse(wallClock.format(at).replace(' ', 'T')))
      .filter((at) => !rung.includes(at));
    if (repeated.length > 0) lists.setTimes('skipped', key, [...lists.times('skipped', key), ...repeated]);
  }
}
