import { texts } from '#l10n';
import type { Time } from '#platform';

const minute = 60_000_000;
const hour = 60 * minute;
const day = 24 * hour;

/** Null from a week on, when the date says more. */
export function timeAgo(time: Time, now: Time): string | null {
  const t = texts.value;
  const passed = now.micros - time.micros;
  if (passed < minute) return t.relativeTimeJustNow;
  if (passed < hour) return t.relativeTimeMinutesAgo(Math.floor(passed / minute));
  if (passed < day) return t.relativeTimeHoursAgo(Math.floor(passed / hour));
  return passed < 7 * day ? t.relativeTimeDaysAgo(Math.floor(passed / day)) : null;
}
