import type { CardReminder, CardReminderSchedule } from '#features/cards/core';
import type { Time } from '#platform';

/** The user's answer in the reminder sheet. */
export interface ReminderSheetResult {
  /** Null takes the reminder away. */
  readonly reminderAt: Time | null;
  readonly toAlarm: boolean;
  readonly toCalendar: boolean;
  readonly schedule: CardReminderSchedule | null;
}

export const ReminderSheetResult = {
  /** As a card or an item has it. */
  toReminder({ reminderAt, toAlarm, toCalendar, schedule }: ReminderSheetResult): CardReminder {
    return { reminderAt, reminderToAlarm: toAlarm, reminderToCalendar: toCalendar, recurrenceRule: schedule };
  },
};
