import { expect, test } from 'vitest';
import { Time } from '#platform';
import { type OverdueSnooze, snoozeTime } from './snoozeTime';

test.each<[OverdueSnooze, now: string, next: string]>([
  ['tenMinutes', '2026-03-05T23:55', '2026-03-06T00:05'],
  ['oneHour', '2026-03-05T22:30', '2026-03-05T23:30'],
  ['originalTime', '2026-03-05T22:00', '2026-03-05T23:00'],
  ['originalTime', '2026-03-05T23:00', '2026-03-06T23:00'],
  ['originalTime', '2026-03-31T23:30', '2026-04-01T23:00'],
])('%s after a reminder for 23:00, chosen at %s', (snooze, now, next) => {
  expect(snoozeTime(snooze, at('2026-03-04T23:00'), at(now))).toEqual(at(next));
});

function at(time: string): Time {
  return Time.fromDate(new Date(time));
}
