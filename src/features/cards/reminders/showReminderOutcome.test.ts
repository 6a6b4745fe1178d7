import { expect, test } from 'vitest';
import { parseTime, Time } from '#platform';
import { reminderGlanceText, reminderTimeText } from './service/reminderTimeText';
import { reminderResultMessage } from './showReminderOutcome';

const now = parseTime('2026-12-31T09:00') ?? Time.fromDate(new Date());

test.each([
  ['2026-12-31T21:05', 'Dec 31 21:05', false],
  ['2027-01-01T08:00', 'Jan 1, 2027 08:00', false],
  ['2026-12-31T00:00', 'Dec 31', true],
])('a reminder at %s reads "%s" in 2026', (time, text, isAllDay) => {
  expect(reminderTimeText(parseTime(time) ?? now, now, isAllDay)).toBe(text);
});

test.each([
  ['2026-12-30T23:59', 'Yesterday 23:59', false],
  ['2026-12-31T00:00', 'Today 00:00', false],
  ['2027-01-01T08:00', 'Tomorrow 08:00', false],
  ['2027-01-01T00:00', 'Tomorrow', true],
  ['2027-01-02T08:00', 'Jan 2, 2027 08:00', false],
])('at a glance a reminder at %s reads "%s"', (time, text, isAllDay) => {
  expect(reminderGlanceText(parseTime(time) ?? now, now, isAllDay)).toBe(text);
});

test('events that stay in the calendar are told in the same breath as the cleared reminder', () => {
  for (const result of ['clearedWithCalendarFailed', 'removedOneWithCalendarFailed'] as const) {
    expect(reminderResultMessage(result, '', 'Gone')).toBe('Gone, but calendar event deletion failed');
  }
});
