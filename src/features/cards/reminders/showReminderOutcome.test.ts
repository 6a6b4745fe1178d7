import { expect, test } from 'vitest';
import { parseTime, Time } from '#platform';
import { reminderTimeText } from './reminderTimeText';
import { reminderResultMessage } from './showReminderOutcome';

const now = parseTime('2026-12-31T09:00') ?? Time.fromDate(new Date());

test.each([
  ['2026-12-31T21:05', 'Dec 31 21:05'],
  ['2027-01-01T08:00', 'Jan 1, 2027 08:00'],
])('a reminder at %s reads "%s" in 2026', (time, text) => {
  expect(reminderTimeText(parseTime(time) ?? now, now)).toBe(text);
});

test('events that stay in the calendar are told in the same breath as the cleared reminder', () => {
  for (const result of ['clearedWithCalendarFailed', 'removedOneWithCalendarFailed'] as const) {
    expect(reminderResultMessage(result, '', 'Gone')).toBe('Gone, but calendar event deletion failed');
  }
});
