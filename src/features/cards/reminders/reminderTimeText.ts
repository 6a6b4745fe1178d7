import { formatDate } from '#l10n';
import { Time } from '#platform';

/** When a reminder comes: "Mar 5 09:00", with the year when it is another one. */
export function reminderTimeText(time: Time, now: Time): string {
  const isThisYear = Time.toDate(time).getFullYear() === Time.toDate(now).getFullYear();
  return `${formatDate(time, isThisYear ? 'MMMd' : 'yMMMd')} ${formatDate(time, 'Hm')}`;
}
