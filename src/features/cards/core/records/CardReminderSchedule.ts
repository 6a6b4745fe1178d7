import type { Time } from '#platform';
import { ReminderAlertMethod, ReminderRepeat } from './enums';
import { type LaterValues, withLater, withLaterValues } from './laterValues';
import { type JsonMap, strictBoolean, strictInteger, strictText } from './valueCoding';

/** How a reminder repeats and how it alerts. */
export interface CardReminderSchedule extends LaterValues {
  readonly repeat: ReminderRepeat;
  readonly alertMinutesBefore: number;
  readonly alertMethod: ReminderAlertMethod;
  /** End of the repetition. */
  readonly until: Time | null;
  /** Only the date of the reminder counts, not its time. */
  readonly isAllDay: boolean;
}

/** What stands for a value that this version does not know. */
const usual = { repeat: 'never', alertMethod: 'alert' } as const;
const maxMillis = 8_640_000_000_000_000;

export const CardReminderSchedule = {
  toJson(rule: CardReminderSchedule) {
    const json = {
      repeat: rule.repeat,
      alertMinutesBefore: rule.alertMinutesBefore,
      alertMethod: rule.alertMethod,
      ...(rule.until && { until: untilMillis(rule) }),
      ...(rule.isAllDay && { isAllDay: true }),
    };
    return withLaterValues(json, usual, rule);
  },

  fromJson(json: JsonMap): CardReminderSchedule {
    const alertMethod = strictText(json, 'alertMethod');
    const until = strictInteger(json, 'until');
    if (until !== null && Math.abs(until) > maxMillis) throw new RangeError('"until" is out of range');
    const rule = {
      repeat: ReminderRepeat.decode(strictText(json, 'repeat'), usual.repeat),
      alertMethod:
        // Older versions only knew whether it was an alarm.
        alertMethod === null && strictBoolean(json, 'alarm')
          ? 'alarm'
          : ReminderAlertMethod.decode(alertMethod, usual.alertMethod),
      alertMinutesBefore: strictInteger(json, 'alertMinutesBefore') ?? 0,
      until: until === null ? null : { micros: until * 1000, isUtc: false },
      isAllDay: strictBoolean(json, 'isAllDay') ?? false,
    };
    return withLater(rule, json, usual, ['alarm']);
  },

  equals(a: CardReminderSchedule, b: CardReminderSchedule): boolean {
    return (
      a.repeat === b.repeat &&
      a.alertMinutesBefore === b.alertMinutesBefore &&
      a.alertMethod === b.alertMethod &&
      a.isAllDay === b.isAllDay &&
      untilMillis(a) === untilMillis(b)
    );
  },
};

/** The stored form knows milliseconds only. */
function untilMillis({ until }: CardReminderSchedule): number | null {
  return until && Math.floor(until.micros / 1000);
}
