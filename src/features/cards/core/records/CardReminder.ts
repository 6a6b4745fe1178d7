import { formatTime, parseJsonDateTime, type SqlRow, type Time } from '#platform';
import { CardReminderSchedule } from './CardReminderSchedule';
import { decodeOrNull, type JsonMap, lenientBool, strictBoolean, strictMap, strictText } from './valueCoding';

/** The reminder of a card, or of one of its items. Both keep its fields among their own. */
export interface CardReminder {
  /** Null without a reminder. */
  readonly reminderAt: Time | null;
  /** It is delivered as a notification. */
  readonly reminderToAlarm: boolean;
  /** It also stands in the calendar of the device. */
  readonly reminderToCalendar: boolean;
  /** Null when it comes once, at its time. */
  readonly recurrenceRule: CardReminderSchedule | null;
}

const none: CardReminder = {
  reminderAt: null,
  reminderToAlarm: true,
  reminderToCalendar: false,
  recurrenceRule: null,
};
const cleared: CardReminder = { ...none, reminderToAlarm: false };

export const CardReminder = {
  /** What new cards and items begin with. */
  none,
  cleared,

  equals(a: CardReminder, b: CardReminder): boolean {
    return JSON.stringify(CardReminder.toJson(a)) === JSON.stringify(CardReminder.toJson(b));
  },

  toJson({ reminderAt, reminderToAlarm, reminderToCalendar, recurrenceRule }: CardReminder) {
    return {
      reminderAt: reminderAt && formatTime(reminderAt),
      reminderToAlarm,
      reminderToCalendar,
      recurrenceRule: recurrenceRule && CardReminderSchedule.toJson(recurrenceRule),
    };
  },

  fromJson(json: JsonMap): CardReminder {
    const recurrenceRule = strictMap(json, 'recurrenceRule');
    return {
      reminderAt: parseJsonDateTime(json.reminderAt),
      reminderToAlarm: strictBoolean(json, 'reminderToAlarm') ?? true,
      reminderToCalendar: strictBoolean(json, 'reminderToCalendar') ?? false,
      recurrenceRule: recurrenceRule && CardReminderSchedule.fromJson(recurrenceRule),
    };
  },

  /** These columns are the same in cards_threads and cards_messages. */
  toRow({ reminderAt, reminderToAlarm, reminderToCalendar, recurrenceRule }: CardReminder): SqlRow {
    return {
      reminder_at: reminderAt && formatTime(reminderAt),
      reminder_to_alarm: Number(reminderToAlarm),
      reminder_to_calendar: Number(reminderToCalendar),
      recurrence_rule_json: recurrenceRule && JSON.stringify(CardReminderSchedule.toJson(recurrenceRule)),
    };
  },

  fromRow(row: SqlRow): CardReminder {
    return {
      reminderAt: parseJsonDateTime(strictText(row, 'reminder_at')),
      reminderToAlarm: lenientBool(row.reminder_to_alarm, true),
      reminderToCalendar: lenientBool(row.reminder_to_calendar),
      recurrenceRule: decodeOrNull(row.recurrence_rule_json, CardReminderSchedule.fromJson),
    };
  },
};
