import { formatDate, texts } from '#l10n';
import { daysBetween, Time } from '#platform';

/** When a reminder comes: "Mar 5 09:00", with the year when it is another one, and only the day of what lasts all of it. */
export function reminderTimeText(time: Time, now: Time, isAllDay: boolean): string {
  return withHour(dateText(time, now), time, isAllDay);
}

/** The same to be read at a glance: "Tomorrow 09:00". */
export function reminderGlanceText(time: Time, now: Time, isAllDay: boolean): string {
  const { dateYesterday, dateToday, tomorrow } = texts.value;
  const day = [tomorrow, dateToday, dateYesterday][daysBetween(time, now) + 1] ?? dateText(time, now);
  return withHour(day, time, isAllDay);
}

function withHour(day: string, time: Time, isAllDay: boolean): string {
  return isAllDay ? day : `${day} ${formatDate(time, 'Hm')}`;
}

function dateText(time: Time, now: Time): string {
  const isThisYear = Time.toDate(time).getFullYear() === Time.toDate(now).getFullYear();
  return formatDate(time, isThisYear ? 'MMMd' : 'yMMMd');
}
