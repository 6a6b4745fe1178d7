import { Time } from '#platform';
import { shownLocale } from './shownTexts';

const clock = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const;

/** The parts of a date; each language puts them in its own order. The time of day has 24 hours everywhere. */
const patterns = {
  y: { year: 'numeric' },
  yMMMM: { year: 'numeric', month: 'long' },
  yMMM: { year: 'numeric', month: 'short' },
  MMM: { month: 'short' },
  MMMd: { month: 'short', day: 'numeric' },
  MMMEd: { month: 'short', day: 'numeric', weekday: 'short' },
  yMMMd: { year: 'numeric', month: 'short', day: 'numeric' },
  EEE: { weekday: 'short' },
  EEEEE: { weekday: 'narrow' },
  Hm: clock,
  MMMdHm: { month: 'short', day: 'numeric', ...clock },
  yMMMdHm: { year: 'numeric', month: 'short', day: 'numeric', ...clock },
} as const satisfies Readonly<Record<string, Intl.DateTimeFormatOptions>>;

export type DatePattern = keyof typeof patterns;

const formats = new Map<string, Intl.DateTimeFormat>();

/** A date in the shown language, in the user's time zone. */
export function formatDate(time: Time, pattern: DatePattern): string {
  const date = Time.toDate(time);
  // A format keeps the time zone it was made in, and phones travel.
  const key = `${shownLocale.value} ${pattern} ${date.getTimezoneOffset()}`;
  let format = formats.get(key);
  if (!format) {
    // The texts around a date have these digits too.
    format = new Intl.DateTimeFormat(`${shownLocale.value}-u-nu-latn`, patterns[pattern]);
    formats.set(key, format);
  }
  return format.format(date);
}

/** "Mar 5 Thu". Other languages have an order of their own; in some, a weekday behind the date reads as another word. */
export function formatDayAndWeekday(day: Time): string {
  return shownLocale.value === 'en' ? `${formatDate(day, 'MMMd')} ${formatDate(day, 'EEE')}` : formatDate(day, 'MMMEd');
}

/** "Jan 2027". Some languages have no short names of months that anybody writes. */
export function formatMonth(month: Time): string {
  return formatDate(month, ['vi', 'hi'].includes(shownLocale.value) ? 'yMMMM' : 'yMMM');
}
