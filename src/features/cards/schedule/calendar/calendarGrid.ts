import { addDays, daysBetween, startOfDay, Time } from '#platform';

const someSunday = Time.fromDate(new Date(2000, 0, 2));

/** The week of a day, counted from the same week at any time; weeks begin with a weekday counted from Sunday as 0. */
export function weekNumber(day: Time, weekStart: number): number {
  return Math.floor((daysBetween(someSunday, day) - weekStart) / 7);
}

export function daysOfWeek(week: number, weekStart: number): readonly Time[] {
  return listDays(addDays(someSunday, week * 7 + weekStart), 7);
}

export function monthNumber(day: Time): number {
  const date = Time.toDate(day);
  return date.getFullYear() * 12 + date.getMonth();
}

export function firstOfMonthNumber(month: number): Time {
  return Time.fromDate(new Date(Math.floor(month / 12), month % 12, 1));
}

/** All weeks that have a day of the month, each complete. */
export function daysOfMonth(month: number, weekStart: number): readonly Time[] {
  return listDays(
    daysOfWeek(weekNumber(firstOfMonthNumber(month), weekStart), weekStart)[0] as Time,
    7 * weeksOfMonth(month, weekStart),
  );
}

export function weeksOfMonth(month: number, weekStart: number): number {
  const next = firstOfMonthNumber(month + 1);
  return weekNumber(addDays(next, -1), weekStart) - weekNumber(firstOfMonthNumber(month), weekStart) + 1;
}

function listDays(first: Time, count: number): readonly Time[] {
  return Array.from({ length: count }, (_, index) => startOfDay(addDays(first, index)));
}

export function dayNumber(day: Time): number {
  return daysBetween(someSunday, day);
}

export function dayOfNumber(number: number): Time {
  return startOfDay(addDays(someSunday, number));
}
