import type { UserCalendar } from '#features/cards/reminders/calendar';
import type { ReminderTarget } from '#features/cards/reminders/store';
import type { LoginKeepers } from '#features/host_login';
import type { Clock, Preferences, Time } from '#platform';
import type { Navigator } from '#ui_kit';
import type { CardReminders } from './CardReminders';

/** What the reminder sheet and the flows around it need. */
export interface ReminderServices extends LoginKeepers {
  readonly navigator: Navigator;
  readonly reminders: CardReminders;
  readonly calendar: UserCalendar;
  readonly preferences: Preferences;
  readonly clock: Clock;
  /** Shows what else reminds in the same place, from some day on. */
  readonly openSchedule: (target: ReminderTarget, day: Time) => Promise<void>;
}
