import { expect, test } from 'vitest';
import { CardReminder, type CardReminderSchedule } from '#features/cards/core';
import { reminderOccurrences } from '#features/cards/reminders/store';
import { FixedClock, formatTime, parseTime } from '#platform';
import { ReminderDateTimeSheetState } from './ReminderDateTimeSheetState';

const once: CardReminderSchedule = {
  repeat: 'never',
  alertMinutesBefore: 0,
  alertMethod: 'alert',
  until: null,
  isAllDay: false,
};

interface Stored {
  readonly at?: string;
  readonly toAlarm?: boolean;
  readonly toCalendar?: boolean;
  readonly rule?: Partial<CardReminderSchedule>;
  /** Until then all of its times are left out. */
  readonly leftOutUntil?: string;
}

function open(now: string, stored: Stored = {}): ReminderDateTimeSheetState {
  const { at, toAlarm = true, toCalendar = false, rule, leftOutUntil = now } = stored;
  const reminder: CardReminder = {
    reminderAt: at ? parseTime(at) : null,
    reminderToAlarm: toAlarm,
    reminderToCalendar: toCalendar,
    recurrenceRule: rule ? { ...once, ...rule } : null,
  };
  const next = reminderOccurrences(reminder, new Date(leftOutUntil).getTime()).next().value ?? null;
  return new ReminderDateTimeSheetState(new FixedClock(parseTime(now)?.micros ?? 0), reminder, next);
}

function shown({ days, dayIndex, hour, minute }: ReminderDateTimeSheetState): string {
  const day = days[dayIndex.value];
  const time = [hour.value, minute.value].map((part) => String(part).padStart(2, '0')).join(':');
  return `${day && formatTime(day).slice(0, 10)} ${time}`;
}

function saved(sheet: ReminderDateTimeSheetState): string | null {
  const time = sheet.save()?.reminderAt;
  return time ? formatTime(time).slice(0, 16).replace('T', ' ') : null;
}

const monthly = { toCalendar: true, rule: { repeat: 'monthly' } } as const;

test.each<[string, string, Stored, string]>([
  ['in half an hour', '2026-03-05T14:17:40', {}, '2026-03-05 14:47'],
  ['after midnight', '2026-03-05T23:50', {}, '2026-03-06 00:20'],
  ['at the stored time', '2026-03-05T14:17', { at: '2026-04-01T08:05' }, '2026-04-01 08:05'],
  ['anew after it rang', '2026-03-05T14:17', { at: '2026-03-05T08:05' }, '2026-03-05 14:47'],
  ['at the next of a series', '2026-02-10T14:17', { ...monthly, at: '2026-01-31T09:00' }, '2026-02-28 09:00'],
  ['beyond a year, where it lies', '2026-03-05T14:17', { at: '2028-01-01T08:05' }, '2028-01-01 08:05'],
])('opens %s', (_, now, stored, time) => {
  const sheet = open(now, stored);
  expect(shown(sheet)).toBe(time);
  expect(saved(sheet)).not.toBeNull();
});

test('a series goes on after the times that are left out', () => {
  const daily = { toCalendar: true, rule: { repeat: 'daily' } } as const;
  const sheet = open('2026-03-05T04:30', { ...daily, at: '2026-03-01T09:00', leftOutUntil: '2026-03-05T09:00' });
  expect([shown(sheet), saved(sheet)]).toEqual(['2026-03-06 09:00', '2026-03-06 09:00']);
});

test('rings when no target was chosen before, and cannot be saved without one', () => {
  const sheet = open('2026-03-05T14:17', { toAlarm: false });
  expect([sheet.toAlarm.value, sheet.canSave.value]).toEqual([true, true]);
  sheet.toggleAlarm();
  expect(sheet.canSave.value).toBe(false);
});

const day = 1440;

test.each<[string, string, (sheet: ReminderDateTimeSheetState) => void, string]>([
  ['once from now', '2026-03-05T14:17', (sheet) => sheet.applyPreset(60), '2026-03-05 15:17'],
  ['to the same time tomorrow', '2026-03-05T14:17', (sheet) => sheet.applyPreset(day), '2026-03-06 14:17'],
  [
    'again and again',
    '2026-03-05T22:17',
    (sheet) => {
      for (let tap = 0; tap < 3; tap++) sheet.applyPreset(60);
    },
    '2026-03-06 01:17',
  ],
  ['to the same day of the next month', '2026-12-31T14:17', (sheet) => sheet.applyPreset(30 * day), '2027-01-31 14:17'],
  [
    'past a shorter month to the same day again',
    '2026-01-31T14:17',
    (sheet) => {
      for (let tap = 0; tap < 2; tap++) sheet.applyPreset(30 * day);
    },
    '2026-03-31 14:17',
  ],
  [
    'from now after another preset',
    '2026-03-05T14:17',
    (sheet) => {
      for (const preset of [day, 60]) sheet.applyPreset(preset);
    },
    '2026-03-05 15:17',
  ],
  [
    'from now after a turned wheel',
    '2026-03-05T14:17',
    (sheet) => {
      sheet.applyPreset(60);
      sheet.turnMinute(30);
      sheet.turnMinute(17);
      sheet.applyPreset(60);
    },
    '2026-03-05 15:17',
  ],
  [
    'no further than a year',
    '2026-03-05T14:17',
    (sheet) => {
      for (let tap = 0; tap < 14; tap++) sheet.applyPreset(30 * day);
    },
    '2027-03-04 14:17',
  ],
])('a preset leads %s', (_, now, tap, time) => {
  const sheet = open(now);
  tap(sheet);
  expect(shown(sheet)).toBe(time);
});

const atEight = (sheet: ReminderDateTimeSheetState) => {
  sheet.turnDay(0);
  sheet.turnHour(8);
  sheet.turnMinute(0);
};

test.each<[string, string, Stored, string | null]>([
  ['is refused', '2026-03-05T09:00', {}, null],
  [
    'is refused although the series would go on: it belongs to the calendar',
    '2026-03-05T09:00',
    { rule: { repeat: 'daily' } },
    null,
  ],
  [
    'of every day comes tomorrow',
    '2026-03-05T09:00',
    { toCalendar: true, rule: { repeat: 'daily' } },
    '2026-03-06 08:00',
  ],
  ['of every second week', '2026-03-05T09:00', { toCalendar: true, rule: { repeat: 'biweekly' } }, '2026-03-19 08:00'],
  ['of every month', '2026-03-05T09:00', monthly, '2026-04-05 08:00'],
  ['on the 31st stays on the 31st', '2026-01-31T09:00', monthly, '2026-01-31 08:00'],
])('a time of today that has passed %s', (_, now, stored, time) => {
  const sheet = open(now, stored);
  atEight(sheet);
  expect(saved(sheet)).toBe(time);
  expect(sheet.isTooEarly.value).toBe(time === null);
  sheet.turnHour(23);
  expect(sheet.isTooEarly.value).toBe(false);
});

test('a series turns the calendar on, and one sees that it goes without', () => {
  const sheet = open('2026-03-05T14:17');
  sheet.setRepeat('weekly');
  expect(sheet.toCalendar.value).toBe(true);
  expect(sheet.save()).toMatchObject({ toAlarm: true, toCalendar: true, schedule: { repeat: 'weekly' } });
  sheet.toggleCalendar();
  expect(sheet.repeat.value).toBe('never');
  expect(sheet.save()).toMatchObject({ toCalendar: false, schedule: null });
});

test('a series keeps its day when only the time of day changes, and takes another one from the wheel', () => {
  const sheet = open('2026-02-10T14:17', { ...monthly, at: '2026-01-31T09:00' });
  sheet.turnHour(10);
  expect(saved(sheet)).toBe('2026-01-31 10:00');
  sheet.turnDay(1);
  expect(saved(sheet)).toBe('2026-02-11 10:00');
});

test('a series that comes at other intervals does not end with the earlier one', () => {
  const until = parseTime('2026-02-14T08:59:59');
  const before = { at: '2026-02-05T09:00', toCalendar: true, rule: { repeat: 'daily', until } } as const;
  expect(open('2026-02-10T14:17', before).save()).toMatchObject({ schedule: { until } });
  const sheet = open('2026-02-10T14:17', before);
  sheet.setRepeat('weekly');
  expect(sheet.save()).toMatchObject({ schedule: { repeat: 'weekly', until: null } });
  sheet.setRepeat('daily');
  expect(sheet.save(), 'only looked at others').toMatchObject({ schedule: { repeat: 'daily', until } });
});

test('a series that has ended begins anew', () => {
  const until = parseTime('2026-02-01T08:59:59');
  const sheet = open('2026-02-10T14:17', {
    at: '2026-01-05T09:00',
    toCalendar: true,
    rule: { repeat: 'daily', until },
  });
  expect(sheet.save()).toMatchObject({ schedule: { repeat: 'daily', until: null } });
});

test('a whole day has no time in the calendar, and a sensible one where it rings', () => {
  const sheet = open('2026-03-05T14:17', { toCalendar: true });
  sheet.toggleAllDay();
  expect(shown(sheet)).toBe('2026-03-05 15:00');
  sheet.turnDay(3);
  expect(shown(sheet)).toBe('2026-03-08 15:00');
  sheet.toggleAlarm();
  expect(shown(sheet)).toBe('2026-03-08 00:00');
  sheet.turnHour(9);
  sheet.turnDay(4);
  expect(shown(sheet)).toBe('2026-03-09 00:00');
  sheet.setAlert(-1);
  sheet.toggleAllDay();
  expect(sheet.schedule.value).toMatchObject({ isAllDay: false, alertMinutesBefore: 0 });
});

test('an entry for the whole of today can be made, as long as nothing is to ring at a time that has passed', () => {
  const sheet = open('2026-03-05T09:00', { toCalendar: true });
  sheet.toggleAllDay();
  sheet.toggleAlarm();
  expect(saved(sheet)).toBe('2026-03-05 00:00');
  sheet.toggleAlarm();
  sheet.turnHour(8);
  expect(saved(sheet)).toBeNull();
});

test('a sheet that stays open over midnight still means the days that it shows', () => {
  const clock = new FixedClock(parseTime('2026-03-05T23:50')?.micros);
  const sheet = new ReminderDateTimeSheetState(clock, CardReminder.none, null);
  clock.advance(20 * 60_000);
  sheet.applyPreset(day);
  expect(shown(sheet)).toBe('2026-03-07 00:10');
});

test('late in the evening, a whole day of today still rings today', () => {
  const sheet = open('2026-03-05T23:10', { toCalendar: true });
  sheet.toggleAllDay();
  expect(shown(sheet)).toBe('2026-03-05 23:59');
});

test('a repetition that only a later version knows outlasts another alert, and gives way to the one that is chosen', () => {
  const rule = { later: { repeat: 'everyThirdDay' } };
  const sheet = open('2026-03-05T14:17', { at: '2026-04-01T08:05', toCalendar: true, rule });
  sheet.setAlert(10);
  expect(sheet.save()?.schedule).toMatchObject(rule);
  sheet.setRepeat('daily');
  expect(sheet.save()?.schedule).not.toHaveProperty('later');
});
