/*
 * Checks weeks and months as round trips: a date becomes a number, and the days listed for that
 * number are compared by their count, the first and the last.
 */
import { expect, test } from 'vitest';
import { formatDate } from '#l10n';
import { Time } from '#platform';
import { daysOfMonth, daysOfWeek, monthNumber, weekNumber } from './calendarGrid';

/**
 * Noon is far enough from midnight that an hour of clock change cannot move the date.
 */
const day = (text: string) => Time.fromDate(new Date(`${text}T12:00`));
const shape = (days: readonly Time[]) => [
  days.length,
  ...[days[0], days.at(-1)].map((one) => one && formatDate(one, 'yMMMd')),
];

test.each([
  ['2026-03-29', 1, 'Mar 23, 2026', 'Mar 29, 2026'], // Clocks go forward that Sunday,
  ['2026-10-26', 1, 'Oct 26, 2026', 'Nov 1, 2026'], // and back on the day before.
  ['2026-12-31', 0, 'Dec 27, 2026', 'Jan 2, 2027'],
  ['2026-03-04', 3, 'Mar 4, 2026', 'Mar 10, 2026'],
  ['1999-12-31', 6, 'Dec 25, 1999', 'Dec 31, 1999'],
])('the week of %s, when weeks begin with weekday %i', (date, weekStart, first, last) => {
  expect(shape(daysOfWeek(weekNumber(day(date), weekStart), weekStart))).toEqual([7, first, last]);
});

// February 2027 begins on a Monday and fills exactly 4 weeks; August 2026 begins on a Saturday and
// touches 6 weeks that start on Sundays.
test.each([
  ['2027-02-15', 1, 28, 'Feb 1, 2027', 'Feb 28, 2027'],
  ['2026-08-01', 0, 42, 'Jul 26, 2026', 'Sep 5, 2026'],
  ['2026-12-31', 0, 35, 'Nov 29, 2026', 'Jan 2, 2027'],
])('the weeks of the month of %s, from weekday %i on', (date, weekStart, count, first, last) => {
  expect(shape(daysOfMonth(monthNumber(day(date)), weekStart))).toEqual([count, first, last]);
});
