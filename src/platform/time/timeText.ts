import { minuteMillis } from './durations';
import type { Time } from './Time';

const pattern =
  /^([+-]?\d{4,6})-(\d\d)-(\d\d)(?:[T ](\d\d)(?::(\d\d)(?::(\d\d)(?:[.,](\d+))?)?)?(Z|[+-]\d\d(?::?\d\d)?)?)?$/;

/** The stored form: `2024-03-05T14:07:09.120` for local time, `2024-03-05T06:07:09.120005Z` for UTC. */
export function formatTime(time: Time): string {
  const millis = Math.floor(time.micros / 1000);
  const micros = time.micros - millis * 1000;
  // Written as if it were UTC, a local wall-clock time keeps its digits.
  const shown = time.isUtc ? new Date(millis) : wallClockAsUtc(new Date(millis));
  const date = `${yearText(shown.getUTCFullYear())}-${digits(shown.getUTCMonth() + 1, 2)}-${digits(shown.getUTCDate(), 2)}`;
  const clock = [shown.getUTCHours(), shown.getUTCMinutes(), shown.getUTCSeconds()].map((n) => digits(n, 2)).join(':');
  const fraction = digits(shown.getUTCMilliseconds(), 3) + (micros ? digits(micros, 3) : '');
  return `${date}T${clock}.${fraction}${time.isUtc ? 'Z' : ''}`;
}

/** Null when the text is no date or names one that does not exist. A date alone is local midnight. */
export function parseTime(text: string): Time | null {
  const match = pattern.exec(text);
  if (!match) return null;
  const [, year, month, day, hour = '0', minute = '0', second = '0', fraction = '', zone] = match;
  const micros = Number(fraction.slice(0, 6).padEnd(6, '0'));
  const utc = new Date(0);
  utc.setUTCFullYear(Number(year), Number(month) - 1, Number(day));
  utc.setUTCHours(Number(hour), Number(minute), Number(second));
  // Fields that ran over, as in February 30, come back different.
  const isReal =
    utc.getUTCMonth() + 1 === Number(month) &&
    utc.getUTCDate() === Number(day) &&
    utc.getUTCHours() === Number(hour) &&
    utc.getUTCMinutes() === Number(minute) &&
    utc.getUTCSeconds() === Number(second);
  if (!isReal) return null;
  const millis = zone ? utc.getTime() - offsetMinutes(zone) * minuteMillis : utcAsWallClock(utc).getTime();
  return { micros: millis * 1000 + micros, isUtc: zone !== undefined };
}

/** Reads a time out of JSON from anywhere; whatever is no time gives null. */
export function parseJsonDateTime(value: unknown): Time | null {
  return value === null || value === undefined ? null : parseTime(String(value).trim());
}

function wallClockAsUtc(local: Date): Date {
  const utc = new Date(0);
  utc.setUTCFullYear(local.getFullYear(), local.getMonth(), local.getDate());
  utc.setUTCHours(local.getHours(), local.getMinutes(), local.getSeconds(), local.getMilliseconds());
  return utc;
}

function utcAsWallClock(utc: Date): Date {
  const local = new Date(2000, 0);
  local.setFullYear(utc.getUTCFullYear(), utc.getUTCMonth(), utc.getUTCDate());
  local.setHours(utc.getUTCHours(), utc.getUTCMinutes(), utc.getUTCSeconds(), 0);
  return local;
}

function offsetMinutes(zone: string): number {
  if (zone === 'Z') return 0;
  const minutes = Number(zone.slice(1, 3)) * 60 + Number(zone.slice(3).replace(':', ''));
  return zone.startsWith('-') ? -minutes : minutes;
}

function yearText(year: number): string {
  const isLong = Math.abs(year) > 9999;
  return (year < 0 ? '-' : isLong ? '+' : '') + digits(Math.abs(year), isLong ? 6 : 4);
}

function digits(value: number, length: number): string {
  return String(value).padStart(length, '0');
}
