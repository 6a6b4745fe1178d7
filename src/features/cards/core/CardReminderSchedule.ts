import type { Time } from '#platform';
import type { ReminderAlertMethod, ReminderRepeat } from './enums';

/** How a reminder repeats and how it alerts. */
export interface CardReminderSchedule {
  readonly repeat: ReminderRepeat;
  readonly alertMinutesBefore: number;
  readonly alertMethod: ReminderAlertMethod;
  /** End of the repetition. */
  readonly until: Time | null;
  /** Only the date of the reminder counts, not its time. */
  readonly isAllDay: boolean;
}
