import type { VNode } from 'preact';
import { afterEach, expect, test, vi } from 'vitest';
import { CardReminder, newCardMessage, openTestCardStore, type StoredReminder } from '#features/cards/core';
import type { CardReminders } from '#features/cards/reminders';
import type { OverdueTodo } from '#features/cards/reminders/store';
import { Time } from '#platform';
import { hideSnackBar, isMessageShown } from '#ui_kit';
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

const ticked = { isCompleted: true, ...CardReminder.cleared };
const atOnce = (actions: OverdueActions, todo: OverdueTodo) => actions.snooze(todo, 'oneHour');
const whenChosen = (actions: OverdueActions, todo: OverdueTodo) => actions.snoozeUntilChosen(todo);

test.each([
  ['has ticked', ticked, atOnce],
  ['has ticked, keeping its reminder', { isCompleted: true }, atOnce],
  ['reminds of no more', CardReminder.cleared, atOnce],
  ['ticks while this one asks for the time', ticked, whenChosen],
])('a todo that another phone %s is not put off', async (_, patch, putOff) => {
  vi.stubGlobal('window', globalThis);
  hideSnackBar();
  const { store, cards, clock, preferences } = await openTestCardStore();
  const { id: threadId } = store.createThread({});
  const reminder = { reminderAt: clock.now(), reminderToAlarm: true };
  store.addMessage(newCardMessage({ threadId, id: 'milk', type: 'todo', content: 'Milk', ...reminder }, clock.now()));
  const todo = { reminder: (store.loadReminders() as [StoredReminder])[0], at: clock.now().micros / 1000 };
  const change = () => store.changeMessage(threadId, 'milk', patch);
  const push = async (render: (page: object) => VNode<{ onAnswer: (choice: object) => void }>) => {
    change();
    render({ close: () => {} }).props.onAnswer({ reminderAt: clock.now(), toAlarm: true });
  };
  const save = vi.fn(async () => 'saved' as const);
  const reminders = { snoozeOccurrence: save, setReminder: save, listReminderTimes: () => [] };
  const services = { cards, clock, preferences, reminders, navigator: { push } } as unknown as ScheduleServices;
  const reload = vi.fn(async () => {});
  if (putOff === atOnce) change();
  await putOff(new OverdueActions(services, reload), todo);
  expect(save).not.toHaveBeenCalled();
  expect(reload).toHaveBeenCalledOnce();
  expect(isMessageShown()).toBe(false);
});
