import type { CardReminderSchedule } from '#features/cards/core';
import type { Time } from '#platform';

/** The user's answer in the reminder sheet. */
export interface ReminderSheetResult {
  /** Null takes the reminder away. */
  readonly reminderAt: Time | null;
  readonly toAlarm: boolean;
  readonly toCalendar: boolean;
  readonly schedule: CardReminderSchedule | null;
}
