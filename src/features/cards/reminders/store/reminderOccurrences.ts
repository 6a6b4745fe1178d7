import type { CardReminder, CardReminderSchedule, ReminderRepeat } from '#features/cards/core';
import { dayMillis, Time } from '#platform';

interface Step {
  readonly days: number;
  readonly months: number;
}

const steps: Readonly<Record<ReminderRepeat, Step | null>> = {
  never: null,
  daily: { days: 1, months: 0 },
  weekly: { days: 7, months: 0 },
  biweekly: { days: 14, months: 0 },
  monthly: { days: 0, months: 1 },
  yearly: { days: 0, months: 12 },
};

type Rule = Pick<CardReminder, 'reminderAt' | 'recurrenceRule'>;

export function isRepeating({ recurrenceRule }: Rule): boolean {
  return recurrenceRule !== null && recurrenceRule.repeat !== 'never';
}

/**
 * When a reminder comes after some moment, in milliseconds since 1970: always at the same time by the clock on the wall
 * of wherever the user is. In months without its day it comes on their last one. Only `until` ends it.
 */
export function* reminderOccurrences({ reminderAt, recurrenceRule }: Rule, after: number): Generator<number> {
  if (!reminderAt) return;
  const first = Time.toDate(reminderAt);
  const step = steps[recurrenceRule?.repeat ?? 'never'];
  if (!step) {
    if (first.getTime() > after) yield first.getTime();
    return;
  }
  const until = recurrenceRule?.until ? Time.toMillis(recurrenceRule.until) : Number.POSITIVE_INFINITY;
  for (let count = stepsBefore(first, step, after); ; count++) {
    const time = advance(first, step, count);
    if (!(time <= until)) return; // Beyond the last day that a date can hold, too.
    if (time > after) yield time;
  }
}

/** Whether it comes then by its own rule; what was put off does not. */
export function isOccurrenceOf(reminder: Rule, at: number): boolean {
  return reminderOccurrences(reminder, at - 1).next().value === at;
}

/** Whether a reminder that began with this occurrence would forget its day, as the 31st in February. */
export function losesDay({ reminderAt, recurrenceRule }: Rule, occurrence: number): boolean {
  const hasMonths = (steps[recurrenceRule?.repeat ?? 'never']?.months ?? 0) > 0;
  return hasMonths && reminderAt !== null && new Date(occurrence).getDate() !== Time.toDate(reminderAt).getDate();
}

/** The last one up to this moment. */
export function latestOccurrence(reminder: Rule, moment: number): number | null {
  const step = steps[reminder.recurrenceRule?.repeat ?? 'never'];
  const longestGap = step ? (step.days + step.months * 31 + 1) * dayMillis : Number.POSITIVE_INFINITY;
  const until = reminder.recurrenceRule?.until;
  const end = step && until ? Math.min(moment, Time.toMillis(until)) : moment;
  let latest: number | null = null;
  for (const time of reminderOccurrences(reminder, end - longestGap)) {
    if (time > end) break;
    latest = time;
  }
  return latest;
}

/** A time this near would be over before everything is set. */
const marginMillis = 1000;

/**
 * Reminders can be set for what comes after this moment. What only stands in the calendar for a whole day may be today's.
 */
export function latestPassed(reminder: CardReminder, now: number): number {
  const { reminderToAlarm, reminderToCalendar, recurrenceRule } = reminder;
  const isOnlyDate = !reminderToAlarm && reminderToCalendar && recurrenceRule?.isAllDay === true;
  return isOnlyDate ? new Date(now).setHours(0, 0, 0, 0) - 1 : now + marginMillis;
}

/** When the calendar's event of an occurrence begins. */
export function calendarStart(occurrence: number, schedule: CardReminderSchedule | null): number {
  const isDateOnly = schedule?.isAllDay && schedule.alertMinutesBefore >= 0;
  return isDateOnly ? new Date(occurrence).setHours(0, 0, 0, 0) : occurrence;
}

/** Always counted from the first one: after a short month, the 31st comes back. */
function advance(first: Date, { days, months }: Step, count: number): number {
  const date = new Date(first);
  return days ? date.setDate(first.getDate() + days * count) : addMonths(first, months * count);
}

/** The same day of a later month, or its last one. In milliseconds since 1970. */
export function addMonths(date: Date, count: number): number {
  const month = date.getMonth() + count;
  const lastDay = new Date(date.getFullYear(), month + 1, 0).getDate();
  return new Date(date).setMonth(month, Math.min(date.getDate(), lastDay));
}

/** So many steps surely do not lead beyond the moment. */
function stepsBefore(first: Date, { days, months }: Step, moment: number): number {
  if (moment <= first.getTime()) return 0;
  const date = new Date(moment);
  const passedMonths = (date.getFullYear() - first.getFullYear()) * 12 + date.getMonth() - first.getMonth();
  const passed = days ? (moment - first.getTime()) / (days * dayMillis) : passedMonths / months;
  return Math.max(0, Math.floor(passed) - 1);
}
