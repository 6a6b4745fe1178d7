import { Time } from '#platform';

/** The full local time, the same in every language: 2023-04-07 09:05:00. */
export function formatTimestamp(time: Time): string {
  const date = Time.toDate(time);
  const [month, day, hours, minutes, seconds] = [
    date.getMonth() + 1,
    date.getDate(),
    date.getHours(),
    date.getMinutes(),
    date.getSeconds(),
  ].map((part) => String(part).padStart(2, '0'));
  return `${date.getFullYear()}-${month}-${day} ${hours}:${minutes}:${seconds}`;
}
