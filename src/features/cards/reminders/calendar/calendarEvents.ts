import type { ReminderRepeat } from '#features/cards/core';
import { calendarStart, ReminderLists, reminderOccurrences } from '#features/cards/reminders/store';
import { type CalendarEvent, type CalendarRecurrence, minuteMillis, type Preferences, Time } from '#platform';
import { calendarSignature } from './CalendarLink';
import type { MirroredReminder } from './CalendarMirror';

const durationMillis = 30 * minuteMillis;

const rules: Readonly<Record<ReminderRepeat, Pick<CalendarRecurrence, 'every' | 'interval'> | null>> = {
  never: null,
  daily: { every: 'day', interval: 1 },
  weekly: { every: 'week', interval: 1 },
  biweekly: { every: 'week', interval: 2 },
  monthly: { every: 'month', interval: 1 },
  yearly: { every: 'year', interval: 1 },
};

export interface WantedEvent {
  /** Names the event on every device of the user. */
  readonly name: string;
  readonly at: number;
  readonly event: CalendarEvent;
}

/** The event of the reminder itself first, then one for each occurrence that was put off and is still to come. */
export function wantedEvents(reminder: MirroredReminder, preferences: Preferences): readonly WantedEvent[] {
  const { key, schedule } = reminder;
  const isRepeating = schedule !== null && schedule.repeat !== 'never';
  const { skipped, snoozed } = new ReminderLists(preferences).changedOccurrences(key);
  const leftOut = isRepeating ? [...skipped].map((at) => calendarStart(at, schedule)) : [];
  const own = { name: key, at: reminder.at, event: eventOf(reminder, leftOut) };
  if (!isRepeating) return [own];
  const apart = snoozed.filter((at) => at > Date.now() && !isOccurrence(reminder, leftOut, at));
  const others = apart.map((at) => {
    const once = { ...reminder, at, schedule: null };
    return { name: `${key}@${at}`, at, event: eventOf(once, []) };
  });
  return [own, ...others];
}

/** Put off to a time at which it comes anyway, it needs no second event. */
function isOccurrence({ at, schedule }: MirroredReminder, skipped: readonly number[], time: number): boolean {
  const rule = { reminderAt: Time.fromDate(new Date(at)), recurrenceRule: schedule };
  return !skipped.includes(time) && reminderOccurrences(rule, time - 1).next().value === time;
}

function eventOf(reminder: MirroredReminder, skipped: readonly number[]): CalendarEvent {
  const { at, title, notes, schedule } = reminder;
  const isAllDay = schedule?.isAllDay ?? false;
  const start = isAllDay ? new Date(at).setHours(0, 0, 0, 0) : at;
  const rule = rules[schedule?.repeat ?? 'never'];
  const minutes = schedule?.alertMinutesBefore ?? 0;
  return {
    id: null,
    title,
    notes,
    start,
    end: isAllDay ? start : start + durationMillis,
    isAllDay,
    recurrence: rule && { ...rule, until: schedule?.until ? Time.toMillis(schedule.until) : null, skipped },
    alertMinutesBefore: minutes < 0 ? null : minutes,
    signature: calendarSignature(reminder),
  };
}
