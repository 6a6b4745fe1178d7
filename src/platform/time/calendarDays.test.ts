import { afterAll, beforeAll, expect, test } from 'vitest';
import { addDays, daysBetween, isSameDay, startOfDay, startOfNextDay } from './calendarDays';
import type { Time } from './Time';
import { formatTime, parseTime } from './timeText';

const zoneBefore = process.env.TZ;
beforeAll(() => {
  process.env.TZ = 'Europe/Berlin'; // Summer time began on 2024-03-31.
});
afterAll(() => {
  if (zoneBefore === undefined) delete process.env.TZ;
  else process.env.TZ = zoneBefore;
});

const at = (text: string) => parseTime(text) as Time;

test.each([
  ['2024-03-30T23:59', '2024-03-31T00:01', 1],
  ['2024-03-31T00:00', '2024-04-01T00:00', 1],
  ['2024-03-31T23:00', '2024-03-31T00:00', 0],
  ['2024-03-01T12:00', '2024-02-28T12:00', -2],
  ['2024-03-31T22:30:00Z', '2024-04-01T12:00', 0],
])('from %s to %s it is %i days', (from, to, days) => {
  expect(daysBetween(at(from), at(to))).toBe(days);
  expect(isSameDay(at(from), at(to))).toBe(days === 0);
});

test('a day later is the same time of day, also when the clock changes', () => {
  expect(formatTime(addDays(at('2024-03-30T12:00:00.000007'), 1))).toBe('2024-03-31T12:00:00.000007');
  expect(formatTime(startOfDay(at('2024-03-31T12:00')))).toBe('2024-03-31T00:00:00.000');
});

test('the next day begins at its own hour, also where this one began without a midnight', () => {
  process.env.TZ = 'America/Santiago'; // On 2026-09-06, clocks went from 23:59 to 1:00.
  expect(formatTime(startOfDay(at('2026-09-06T12:00')))).toBe('2026-09-06T01:00:00.000');
  expect(formatTime(startOfNextDay(at('2026-09-06T12:00')))).toBe('2026-09-07T00:00:00.000');
  expect(formatTime(startOfNextDay(at('2026-09-05T12:00')))).toBe('2026-09-06T01:00:00.000');
});
