import { expect, test } from 'vitest';
import type { CardMessage } from '../records/CardMessage';
import { CardReminder } from '../records/CardReminder';
import { newCardMessage } from './newCardMessage';
import { TodoRules } from './TodoRules';

const now = { micros: 1_770_000_000_000_000, isUtc: false };
const item = (fields: Partial<CardMessage>) => newCardMessage({ threadId: 'card', ...fields }, now);
const done = { isCompleted: true, completedAt: now };
const open = { isCompleted: false, completedAt: null };

test('a tick keeps when it was made, and goes with its time', () => {
  expect(TodoRules.toggleCompleted(item({ type: 'todo' }), now)).toEqual(done);
  expect(TodoRules.toggleCompleted(item({ type: 'todo', ...done }), now)).toEqual(open);
});

test('what is ticked loses its reminder, unless the user keeps it', () => {
  const reminder = { reminderAt: now, reminderToAlarm: true, reminderToCalendar: true, recurrenceRule: null };
  const todo = item({ type: 'todo', ...reminder });
  expect({ ...todo, ...TodoRules.toggleCompleted(todo, now) }).toMatchObject({ ...done, ...CardReminder.cleared });
  expect({ ...todo, ...TodoRules.toggleCompleted(todo, now, true) }).toMatchObject({ ...done, ...reminder });
  expect({ ...todo, ...done, ...TodoRules.toggleCompleted({ ...todo, ...done }, now) }).toMatchObject(reminder);
});

test.each([
  ['a completed todo in a note', 'todo', 'note', { type: 'idea', ...open }],
  ['a completed todo in a chat', 'todo', 'chat', { type: 'idea', ...open }],
  ['a completed idea in a note', 'idea', 'note', { type: 'todo', ...open }],
  ['a completed idea in a chat', 'idea', 'chat', { type: 'todo', ...done }],
] as const)('%s changes its kind', (_, type, place, expected) => {
  const before = item({ type, ...done });
  expect({ ...before, ...TodoRules.toggleKind(before, place) }).toMatchObject(expected);
});
