import { expect, test } from 'vitest';
import { CardChatSettings, type CardMessage, newCardMessage } from '#features/cards/core';
import { notePreview } from './notePreview';

const settings = CardChatSettings.fromJson(
  {
    todoGroups: [
      { id: 's', name: 'Shop', sortIndex: 2 },
      { id: 'h', name: 'Home', sortIndex: 3 },
    ],
    ungroupedSortIndex: 1,
  },
  { senderName: '', receiverName: '' },
);
const ungroupedLast = { ...settings, ungroupedSortIndex: 4 };

const item = (content: string, fields: Partial<CardMessage> = {}) =>
  newCardMessage({ threadId: 'a', type: 'todo', content, ...fields }, { micros: content.length, isUtc: false });
const done = { isCompleted: true };

test.each([
  [
    'open todos by priority, then ideas',
    settings,
    [
      item('Idea', { type: 'idea' }),
      item('Low', { priority: 'low' }),
      item('Now', { priority: 'high' }),
      item('Done', done),
    ],
    ['Now', 'Low', 'Idea'],
  ],
  [
    'what was done last when nothing else is left',
    settings,
    [item('1', done), item('333', done), item('22', done)],
    ['333', '22', '1'],
  ],
  [
    'no header above ungrouped items at the top',
    settings,
    [item('Tea', { groupId: 's' }), item('Call')],
    ['Call', '# s', 'Tea'],
  ],
  [
    'a header above ungrouped items further down',
    ungroupedLast,
    [item('Tea', { groupId: 's' }), item('Call')],
    ['# s', 'Tea', '# __todo_group_ungrouped__', 'Call'],
  ],
  [
    'no header in the last line',
    settings,
    [item('1'), item('2'), item('3'), item('Tea', { groupId: 's' })],
    ['1', '2', '3'],
  ],
  ['nothing for blank items and pictures', settings, [item(' '), item('Photo', { type: 'media' })], []],
])('a small picture of a note shows %s', (_, groups, items, rows) => {
  const shown = notePreview(items, groups).map((row) => ('item' in row ? row.item.content : `# ${row.group.id}`));
  expect(shown).toEqual(rows);
});
