import { daysBetween, Time } from '#platform';
import { formatDate } from './formatDate';
import { texts } from './shownTexts';

/** When something was written: the time today, yesterday with the time, else the date. */
export function relativeTimeLabel(time: Time, now: Time): string {
  const days = daysBetween(time, now);
  if (days === 0) return formatDate(time, 'Hm');
  if (days === 1) return texts.value.yesterdayWithTime(formatDate(time, 'Hm'));
  const isThisYear = Time.toDate(time).getFullYear() === Time.toDate(now).getFullYear();
  return formatDate(time, isThisYear ? 'MMMd' : 'yMMMd');
}
