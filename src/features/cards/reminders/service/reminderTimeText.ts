import { formatDate, texts } from '#l10n';
import { daysBetween, Time } from '#platform';

/** When a reminder comes: "Mar 5 09:00", with the year when it is another one. */
export function reminderTimeText(time: Time, now: Time): string {
  return `${dateText(time, now)} ${formatDate(time, 'Hm')}`;
}

/** The same to be read at a glance: "Tomorrow 09:00", and only the day of what lasts all of it. */
export function reminderGlanceText(time: Time, now: Time, isAllDay: boolean): string {
  const { dateYesterday, dateToday, tomorrow } = texts.value;
  const day = [tomorrow, dateToday, dateYesterday][daysBetween(time, now) + 1] ?? dateText(time, now);
  return isAllDay ? day : `${day} ${formatDate(time, 'Hm')}`;
}

function dateText(time: Time, now: Time): string {
  const isThisYear = Time.toDate(time).getFullYear() === Time.toDate(now).getFullYear();
  return formatDate(time, isThisYear ? 'MMMd' : 'yMMMd');
}
