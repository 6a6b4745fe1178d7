import { daysBetween, Time } from '#platform';
import { formatTimestamp } from './formatTimestamp';
import { texts } from './shownTexts';

/** The short time on a card: 09:05 today, yesterday, 04-07 this year, 2023-04-07 before. */
export function formatCardListTime(time: Time, now: Time): string {
  const timestamp = formatTimestamp(time);
  const days = daysBetween(time, now);
  if (days === 0) return timestamp.slice(-8, -3);
  if (days === 1) return texts.value.dateYesterday;
  const date = timestamp.slice(0, -9);
  return Time.toDate(time).getFullYear() === Time.toDate(now).getFullYear() ? date.slice(-5) : date;
}
