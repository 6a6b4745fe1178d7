import {
  askArchiveWithReminder,
  CardReminderActions,
  CardReminderService,
  hasPendingReminder,
  type RemindersOfCards,
} from '#features/cards/reminders';
import { DeviceCalendarMirror, UserCalendar } from '#features/cards/reminders/calendar';
import { WebAppBadge, WebNotifications } from '#platform';
import { madeOnce } from './madeOnce';
import type { ServiceLocator } from './ServiceLocator';

/** Reminders and the calendar with them. The first screen shows without this code; it is fetched soon after. */
export const withReminders = madeOnce((services: ServiceLocator) => {
  const { preferences, reminderStore: store, clock, changes, lifecycle } = services;
  const userCalendar = new UserCalendar(services);
  const calendar = new DeviceCalendarMirror(userCalendar, preferences);
  const ringing = { store, notifications: new WebNotifications(), calendar };
  const reminderService = new CardReminderService({ ...ringing, changes, badge: new WebAppBadge(), lifecycle });
  const reminders = new CardReminderActions({ ...ringing, service: reminderService, preferences, clock });
  return { ...services, calendar: userCalendar, reminderService, reminders };
});

export type RemindingServices = ReturnType<typeof withReminders>;

/** What the overview has to know and ask. */
export function remindersOfCards(services: ServiceLocator): RemindersOfCards {
  const all = withReminders(services);
  return {
    arePending: (cards) => cards.some((card) => hasPendingReminder(all, card)),
    askBeforeArchiving: (cards) => askArchiveWithReminder(all, cards),
  };
}

/** Rings for what is due and goes on with it. Gives the function that ends it. */
export function startReminders(services: ServiceLocator): () => void {
  const { calendar, reminderService } = withReminders(services);
  calendar.forgetUnknownServer().catch((error) => console.warn('The calendar may be out of reach.', error));
  return reminderService.start();
}
