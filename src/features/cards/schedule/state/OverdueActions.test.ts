import { afterEach, expect, test, vi } from 'vitest';
import { newCardMessage, openTestCardStore, type StoredReminder } from '#features/cards/core';
import type { CardReminders } from '#features/cards/reminders';
import { Time } from '#platform';
import { OverdueActions } from './OverdueActions';
import type { ScheduleServices } from './ScheduleState';

afterEach(() => {
  vi.unstubAllGlobals();
});

const day = 86_400_000;

test.each([
  ['a todo that comes only once is ticked', 'never', [], true],
  ['one that comes again stays open', 'daily', [Time.fromDate(new Date())], false],
  ['one that came for the last time is ticked', 'daily', [], true],
] as const)('%s', async (_, repeat, timesToCome, isTicked) => {
  vi.stubGlobal('window', globalThis); // Messages are shown there.
  const { store, cards, clock } = await openTestCardStore();
  const { id: threadId } = store.createThread({});
  const reminderAt = Time.fromDate(new Date(clock.now().micros / 1000 - day));
  const recurrenceRule = { repeat, alertMinutesBefore: 0, alertMethod: 'alert', until: null, isAllDay: false } as const;
  const milk = newCardMessage({ threadId, id: 'milk', type: 'todo', content: 'Milk' }, clock.now());
  store.addMessage({ ...milk, reminderAt, recurrenceRule });
  const ignoreOverdue = vi.fn(async () => {});
  const reminders: Partial<CardReminders> = { listReminderTimes: () => timesToCome, ignoreOverdue };
  const services: Partial<ScheduleServices> = { cards, clock, reminders: reminders as CardReminders };
  const [reminder] = store.loadReminders() as [StoredReminder];
  const actions = new OverdueActions(services as ScheduleServices, async () => {});
  const todo = { reminder, at: reminderAt.micros / 1000 };

  await Promise.all([actions.complete(todo), actions.complete(todo)]); // A double tap counts once.

  expect(store.loadMessage(threadId, 'milk')?.isCompleted).toBe(isTicked);
  expect(ignoreOverdue).toHaveBeenCalledTimes(isTicked ? 0 : 1);
});
