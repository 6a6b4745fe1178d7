import { expect, test } from 'vitest';
import { CardChatSettings, ungroupedTodoGroupId } from '#features/cards/core';
import { TodoGroupEntry } from './TodoGroupEntry';

const defaults = CardChatSettings.fromJson({}, { senderName: 'Me', receiverName: 'Them' });
const group = (id: string, sortIndex: number) => ({ id, name: id, sortIndex, colorIndex: 0 });
const settings = { ...defaults, todoGroups: [group('a', 1000), group('b', 2000)] };
const order = (of: CardChatSettings) => TodoGroupEntry.listOf(of).map(({ id, sortIndex }) => [id, sortIndex]);

test('ungrouped todos come last until they are moved, and a new group after them', () => {
  expect(order(settings)).toEqual([
    ['a', 1000],
    ['b', 2000],
    [ungroupedTodoGroupId, 3000],
  ]);
  expect(TodoGroupEntry.nextSortIndex(settings)).toBe(4000);
  expect(TodoGroupEntry.nextSortIndex(defaults)).toBe(1000);
  expect(order({ ...settings, ungroupedSortIndex: 1000 })).toEqual([
    ['a', 1000],
    [ungroupedTodoGroupId, 1000],
    ['b', 2000],
  ]);
});

test('a moved group takes its place among the others', () => {
  const moved = { ...settings, ...TodoGroupEntry.reordered(settings, 0, 2) };
  expect(order(moved)).toEqual([
    ['b', 1000],
    [ungroupedTodoGroupId, 2000],
    ['a', 3000],
  ]);
});
