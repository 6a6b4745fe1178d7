import type { CardReminder } from '#features/cards/core';
import type { CalendarMirror } from '#features/cards/reminders/calendar';
import { latestPassed, reminderOccurrences } from '#features/cards/reminders/store';
import { type Clock, type Notifications, Time } from '#platform';
import type { CardReminderUpdateResult } from './CardReminderUpdateResult';

interface ObstacleServices {
  readonly notifications: Notifications;
  readonly calendar: CalendarMirror;
  readonly clock: Clock;
}

type Obstacle = CardReminderUpdateResult | null;

/** What keeps a reminder from being set; nothing is stored then. A promise only where notifications are refused. */
export function findObstacle(reminder: CardReminder, services: ObstacleServices): Obstacle | Promise<Obstacle> {
  const { notifications, calendar, clock } = services;
  const { reminderToAlarm, reminderToCalendar } = reminder;
  if (reminderOccurrences(reminder, latestPassed(reminder, Time.toMillis(clock.now()))).next().done)
    return 'invalidTime';
  if (!reminderToAlarm && !reminderToCalendar) return 'noDestination';
  // The user may take long to decide, and does so once the reminder is stored.
  const mayRing = !ringsHere(reminder, calendar) || notifications.isAllowed() || notifications.isUndecided();
  return mayRing ? null : findRefusal(notifications);
}

/** Some browsers allow notifications only when they are asked, and call them refused until then. */
async function findRefusal(notifications: Notifications): Promise<Obstacle> {
  if (await notifications.askPermission()) return null;
  return notifications.isAvailable ? 'permissionDenied' : 'notificationsUnavailable';
}

/** Whether the reminder needs notifications: a calendar that only this app knows has its alerts ring here. */
export function ringsHere(
  { reminderToAlarm, reminderToCalendar, recurrenceRule }: CardReminder,
  calendar: CalendarMirror,
): boolean {
  const hasAlert = (recurrenceRule?.alertMinutesBefore ?? 0) >= 0;
  return reminderToAlarm || (reminderToCalendar && calendar.ringsHere && hasAlert);
}
