import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  type CardMessagePatch,
  CardReminder,
  type CardReminderSchedule,
  newCardMessage,
  openTestCardStore,
} from '#features/cards/core';
import { ReminderStore } from '#features/cards/reminders/store';
import { asRemote, SystemClock, Time } from '#platform';
import { ScheduleDays } from './ScheduleDays';
import { ScheduleEntry } from './ScheduleEntry';

const daily: CardReminderSchedule = {
  repeat: 'daily',
  alertMinutesBefore: 0,
  alertMethod: 'alert',
  until: null,
  isAllDay: false,
};

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-05T12:00'), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

async function openSchedule() {
  const { store, sql, preferences, changes } = await openTestCardStore({ clock: new SystemClock() });
  const clock = new SystemClock();
  const reminders = new ReminderStore(sql, store, preferences, clock);
  const card = store.createThread({ title: 'Home' });
  const add = (content: string, fields: CardMessagePatch) =>
    store.addMessage({
      ...newCardMessage({ threadId: card.id, id: content, type: 'todo', content }, at('2026-03-01T00:00')),
      ...fields,
    });
  const remote = asRemote(reminders);
  return { store, card, add, reminders, remote, days: new ScheduleDays({ reminderStore: remote, changes, clock }) };
}

test('each day has what reminds on it and what was done, in the order of the clock', async () => {
  const { store, card, add, days } = await openSchedule();
  store.changeThread(card.id, { ...CardReminder.none, reminderAt: at('2026-03-05T23:59') });
  add('Milk', { reminderAt: at('2026-03-06T00:00') });
  add('Water plants', { reminderAt: at('2026-03-05T18:00'), recurrenceRule: daily });
  add('Rent', { isCompleted: true, completedAt: at('2026-03-04T00:00') });
  add('Call', { isCompleted: true, completedAt: { ...at('2026-03-04T23:59'), isUtc: true } });
  add('Opened again', { isCompleted: false, completedAt: at('2026-03-04T10:00') });

  await days.show([at('2026-03-04T00:00'), at('2026-03-07T00:00')]);

  expect(['2026-03-04', '2026-03-05', '2026-03-06', '2026-03-07'].map((day) => listed(days, day))).toEqual([
    ['completedTodo Rent', 'completedTodo Call'],
    ['todoReminder Water plants', 'threadReminder Home'],
    ['todoReminder Milk', 'todoReminder Water plants'],
    [],
  ]);
});

test('days that were asked for later are not replaced when earlier ones arrive late', async () => {
  const { add, days, remote } = await openSchedule();
  add('Milk', { reminderAt: at('2026-03-06T09:00') });
  add('Rent', { reminderAt: at('2026-08-01T09:00') });
  const answers: (() => void)[] = [];
  const { loadSchedule } = remote;
  vi.spyOn(remote, 'loadSchedule').mockImplementation(async (from, to) => {
    const schedule = await loadSchedule(from, to);
    await new Promise<void>((resolve) => answers.push(resolve));
    return schedule;
  });
  const march = days.show([at('2026-03-01T00:00'), at('2026-04-01T00:00')]);
  const august = days.show([at('2026-08-01T00:00'), at('2026-09-01T00:00')]);
  await expect.poll(() => answers).toHaveLength(2);
  answers[1]?.();
  await august;
  answers[0]?.();
  await march;
  expect([listed(days, '2026-08-01'), listed(days, '2026-03-06')]).toEqual([['todoReminder Rent'], []]);
});

function at(time: string): Time {
  return Time.fromDate(new Date(time));
}

function listed(days: ScheduleDays, day: string): readonly string[] {
  return days.on(at(`${day}T00:00`)).map((entry) => `${entry.kind} ${ScheduleEntry.title(entry)}`);
}
