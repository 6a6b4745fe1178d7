import { dayMillis } from './durations';
import { Time } from './Time';

// Days are the user's own calendar days. A day with a change to summer time has 23 hours, so nothing here counts hours.

export function startOfDay(time: Time): Time {
  const date = Time.toDate(time);
  date.setHours(0, 0, 0, 0);
  return Time.fromDate(date);
}

/** Where clocks skip midnight, a day begins later than others; the one after it does not. */
export function startOfNextDay(time: Time): Time {
  return startOfDay(addDays(time, 1));
}

/** The same time of day, some days later or earlier. */
export function addDays(time: Time, days: number): Time {
  const date = Time.toDate(time);
  const millis = date.getTime();
  date.setDate(date.getDate() + days);
  return { ...time, micros: time.micros + (date.getTime() - millis) * 1000 };
}

/** How many midnights lie between two moments; negative when `to` is the earlier one. */
export function daysBetween(from: Time, to: Time): number {
  return dayNumber(to) - dayNumber(from);
}

export function isSameDay(a: Time, b: Time): boolean {
  return dayNumber(a) === dayNumber(b);
}

function dayNumber(time: Time): number {
  const date = Time.toDate(time);
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / dayMillis;
}
