import { expect, test } from 'vitest';
import { CardReminder, type RemindedItem } from '#features/cards/core';
import type { ScheduleEntryKind } from '#features/cards/reminders/store';
import type { ScheduleEntry } from './ScheduleEntry';
import { countDay, listCompleted, listReminders } from './scheduleLists';

const now = 1000;
const everyDay = { repeat: 'daily', alertMinutesBefore: 0, alertMethod: 'alert', until: null } as const;

function entry(
  content: string,
  at: number,
  { kind = 'todoReminder', isCompleted = false, isAllDay = false }: Partial<Options> = {},
): ScheduleEntry {
  const item: RemindedItem = { id: content, type: 'todo', content, isCompleted, priority: 'none' };
  const rule = isAllDay ? { recurrenceRule: { ...everyDay, isAllDay }, reminderToCalendar: true } : {};
  const card = { cardId: 'c', cardTitle: 'Home', isCardArchived: false };
  return { kind, at, reminder: { ...CardReminder.none, ...rule, ...card, item } };
}

interface Options {
  readonly kind: ScheduleEntryKind;
  readonly isCompleted: boolean;
  readonly isAllDay: boolean;
}

const day = [
  entry('Weekend', 0, { isAllDay: true }),
  entry('Birthday', 0, { isAllDay: true }),
  entry('Weekend', 1, { isAllDay: true }),
  entry('Past', 900),
  entry('Done in time', 900, { isCompleted: true }),
  entry('Done early', 1100, { isCompleted: true }),
  entry('Done early', 950, { kind: 'completedTodo', isCompleted: true }),
  entry('Future', 1200),
];
const names = (entries: readonly ScheduleEntry[]) => entries.map(({ reminder }) => reminder.item?.content);

test('today hides what has reminded already, but nothing that lasts all day', () => {
  const { allDay, timed, isHidingTriggered } = listReminders(day, now, true);
  expect([names(allDay), names(timed), isHidingTriggered]).toEqual([['Birthday', 'Weekend'], ['Future'], true]);
});

test('a day tells of what is open and what was done, each once', () => {
  const { timed, isHidingTriggered } = listReminders(day, now, false);
  expect([names(timed), isHidingTriggered]).toEqual([['Past', 'Done in time', 'Future'], false]);
  expect(names(listCompleted(day))).toEqual(['Done early']);
  expect(countDay(day, now)).toEqual({ open: 5, completed: 1 });
});
