import type { CalendarEvent } from '#platform';

const names = { day: 'DAILY', week: 'WEEKLY', month: 'MONTHLY', year: 'YEARLY' } as const;

/** The rule that rings on the last day of months and years without the day of the start, on every phone. */
export function calendarRule({ start, recurrence }: CalendarEvent): string | null {
  if (!recurrence) return null;
  const { every, interval } = recurrence;
  const date = new Date(start);
  // Android knows BYSETPOS only with weekdays, and stops at leap years for a yearly 29 February.
  if (every === 'month' && date.getDate() === 31) return 'FREQ=MONTHLY;BYMONTHDAY=-1';
  if (every === 'year' && isLeapDay(date)) return 'FREQ=MONTHLY;BYMONTH=2;BYMONTHDAY=-1';
  return `FREQ=${names[every]}${interval > 1 ? `;INTERVAL=${interval}` : ''}`;
}

export const februaryRule = 'FREQ=MONTHLY;BYMONTH=2;BYMONTHDAY=-1';

/**
 * No rule that all phones know has a monthly event of the 29th or 30th in February as well, so it takes a second event.
 * Null when the event needs none.
 */
export function februaryEvent(event: CalendarEvent): CalendarEvent | null {
  const { start, end, recurrence } = event;
  const date = new Date(start);
  const day = date.getDate();
  if (recurrence?.every !== 'month' || (day !== 29 && day !== 30)) return null;
  const hasDay = (year: number) => day === 29 && isLeapDay(new Date(year, 1, 29));
  const inFebruary = (year: number) => new Date(date).setFullYear(year, 2, 0);
  let year = date.getFullYear();
  while (inFebruary(year) <= start || hasDay(year)) year++;
  const first = inFebruary(year);
  if (recurrence.until !== null && first > recurrence.until) return null;
  // In leap years the main event has the 29th itself.
  const leapYears = Array.from({ length: 40 }, (_, index) => year + index).filter(hasDay);
  const skipped = [...recurrence.skipped.filter((at) => new Date(at).getMonth() === 1), ...leapYears.map(inFebruary)];
  return { ...event, start: first, end: first + end - start, recurrence: { ...recurrence, skipped } };
}

function isLeapDay(date: Date): boolean {
  return date.getMonth() === 1 && date.getDate() === 29;
}
