/*
 * Checks which times a reminder shows in a fixed stretch of days, and that the next time agrees
 * with them. Each row of the table gives a rule with its skipped and past times, from which the
 * test builds a stored reminder and the lists around it. The clock stands at noon on 5 March.
 */
import { expect, test } from 'vitest';
import { CardReminder, type CardReminderSchedule, type StoredReminder } from '#features/cards/core';
import { Time } from '#platform';
import { nextTime, scheduledTimes } from './scheduledTimes';

/**
 * Without an offset the text is read as local time, as in `millis`, so the cases hold in whatever
 * zone the tests run.
 */
const at = (time: string) => Time.fromDate(new Date(time));

const daily: CardReminderSchedule = {
  repeat: 'daily',
  alertMinutesBefore: 0,
  alertMethod: 'alert',
  until: null,
  isAllDay: false,
};

interface Case {
  readonly time: string;
  readonly rule?: CardReminderSchedule;
  readonly skipped?: readonly string[];
  /**
   * Doubles as the snoozed times as soon as something is skipped.
   */
  readonly history?: readonly string[];
}

test.each<[name: string, reminder: Case, times: readonly string[]]>([
  ['one that is to come', { time: '03-06T09:00' }, ['03-06T09:00']],
  ['one that came while the app was closed', { time: '03-04T09:00' }, ['03-04T09:00']],
  ['one that rang and was moved', { time: '03-06T09:00', history: ['03-04T09:00'] }, ['03-04T09:00', '03-06T09:00']],
  ['one at another time', { time: '03-08T00:00' }, []],
  [
    'a daily one, with the times that rang',
    { time: '03-04T09:00', rule: daily, history: ['03-04T09:00', '03-05T09:00'] },
    ['03-04T09:00', '03-05T09:00', '03-06T09:00', '03-07T09:00'],
  ],
  [
    'a daily one that was set just now, though its rule began earlier',
    { time: '03-03T09:00', rule: daily, skipped: ['03-05T09:00'] },
    ['03-06T09:00', '03-07T09:00'],
  ],
  [
    'a daily one of which one time is left out and one put off',
    { time: '03-05T13:00', rule: daily, skipped: ['03-05T13:00', '03-06T13:00'], history: ['03-05T15:00'] },
    ['03-05T15:00', '03-07T13:00'],
  ],
  [
    'a daily one that ends',
    { time: '03-05T13:00', rule: { ...daily, until: at('2026-03-06T12:00') } },
    ['03-05T13:00'],
  ],
])('the days from the 4th to the 7th have %s', (_, { time, rule = null, skipped = [], history = [] }, times) => {
  const reminder: StoredReminder = {
    ...CardReminder.none,
    reminderAt: at(`2026-${time}`),
    recurrenceRule: rule,
    cardId: 'c',
    cardTitle: 'Home',
    isCardArchived: false,
    item: null,
  };
  // In the case with one time put off, 15:00 on the 5th is still ahead of noon, so the history
  // filter drops it and only `snoozed` brings it in.
  const changed = { skipped: new Set(skipped.map(millis)), snoozed: skipped.length > 0 ? history.map(millis) : [] };
  // The end is exclusive: a reminder at midnight on the 8th is not found.
  const stretch = { from: millis('03-04T00:00'), to: millis('03-08T00:00') };
  const now = millis('03-05T12:00');
  const found = scheduledTimes(reminder, changed, history.map(millis), stretch, now);
  expect(found).toEqual(times.map(millis));
  const next = found.find((at) => at > now);
  // Without a later time in the stretch there is nothing to compare, since `nextTime` also looks
  // beyond its end.
  if (next) expect(nextTime(reminder, changed, now)).toBe(next);
});

function millis(time: string): number {
  return new Date(`2026-${time}`).getTime();
}
