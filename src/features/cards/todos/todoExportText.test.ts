import { expect, test } from 'vitest';
import { type CardMessage, type CardThread, openTestCardStore } from '#features/cards/core';
import { todoExportText } from './todoExportText';

const { store } = await openTestCardStore();
const shop = { id: 's', name: 'Shop', colorIndex: 0 };

/** A trip with a todo, an idea in a group and a done todo; `order` is the place of the group. */
function trip(order: number, ungroupedName: string | null = null): [CardThread, readonly CardMessage[]] {
  const chatSettings = { todoGroups: [{ ...shop, sortIndex: order }], ungroupedSortIndex: 2, ungroupedName };
  const thread = store.createThread({ title: 'Trip', chatSettings });
  const add = (fields: Partial<CardMessage>) => ({ ...store.loadMessages(thread.id)[0], ...fields }) as CardMessage;
  return [
    thread,
    [
      add({ type: 'todo', content: 'Tickets', isCompleted: true, groupId: null, priority: 'none' }),
      add({ type: 'todo', content: ' Pack ', isCompleted: false, groupId: 'gone', priority: 'none' }),
      add({ type: 'idea', content: 'Sunscreen?', isCompleted: false, groupId: 's', priority: 'none' }),
      add({ type: 'todo', content: ' ', isCompleted: false, groupId: 's', priority: 'high' }),
    ],
  ];
}

test.each([
  ['ungrouped first, without a heading', trip(3), false, 'Trip\n\n[ ] Pack\n\nShop\n[ ] Empty todo\n• Sunscreen?'],
  [
    'ungrouped below a group',
    trip(1),
    true,
    'Trip\n\nShop\n[ ] Empty todo\n• Sunscreen?\n\nUngrouped\n[ ] Pack\n[✓] Tickets',
  ],
  ['a chosen name', trip(3, 'Rest'), false, 'Trip\n\nRest\n[ ] Pack\n\nShop\n[ ] Empty todo\n• Sunscreen?'],
  ['a name nobody chose', trip(3, ' UNGROUPED '), false, 'Trip\n\n[ ] Pack\n\nShop\n[ ] Empty todo\n• Sunscreen?'],
])('a note as text: %s', (_, [thread, messages], includesCompleted, text) => {
  expect(todoExportText(thread, messages, includesCompleted)).toBe(text);
});

test('an empty note says so', () => {
  const [thread] = trip(1);
  expect(todoExportText({ ...thread, title: ' ' }, [], true)).toBe('There is nothing in this note yet');
});
