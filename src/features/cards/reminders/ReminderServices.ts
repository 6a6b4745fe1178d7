import type { Clock, Preferences } from '#platform';
import type { Navigator } from '#ui_kit';
import type { CardReminders } from './CardReminders';
import type { UserCalendar } from './UserCalendar';

/** What the reminder sheet and the flows around it need. */
export interface ReminderServices {
  readonly navigator: Navigator;
  readonly reminders: CardReminders;
  readonly calendar: UserCalendar;
  readonly preferences: Preferences;
  readonly clock: Clock;
}
