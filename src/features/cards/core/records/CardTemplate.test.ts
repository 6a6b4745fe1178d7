import { expect, test } from 'vitest';
import { CardTemplate } from './CardTemplate';

const digest = 'ef'.repeat(32);
const path = `cards/blobs/sha256/ef/ef/${digest}`;
const empty = CardTemplate.fromJson({ id: 't1', name: 'Trip' });

test('items of every version are read from a row', () => {
  const items = ['Milk', ' ', { text: 'Eggs', priority: 'high', groupId: ' g1 ' }, { text: 'Tea', priority: 'urgent' }];
  const template = CardTemplate.fromRow({ ...CardTemplate.toRow(empty), items_json: JSON.stringify(items) });
  expect(template).toMatchObject({
    items: ['Milk', 'Eggs', 'Tea'],
    itemGroupIds: [null, 'g1', null],
    itemPriorities: ['none', 'high', 'none'],
  });
});

test('missing groups and priorities are filled in for the row', () => {
  const row = CardTemplate.toRow({ ...empty, items: ['a', 'b'], itemPriorities: ['low'] });
  expect(JSON.parse(String(row.items_json))).toEqual([
    { text: 'a', groupId: null, priority: 'low' },
    { text: 'b', groupId: null, priority: 'none' },
  ]);
  expect(row.appearance_json).toBeNull();
});

test.each([
  ['stored', path, { stickyBackgroundImageBlobHash: digest }],
  ['other', '/photos/1.jpg', { stickyBackgroundImagePath: '/photos/1.jpg' }],
])('a template with a %s picture travels and comes back', (_, stickyBackgroundImagePath, appearance) => {
  const template = { ...empty, stickyBackgroundImagePath };
  const json = CardTemplate.toJson(template);
  expect(json.appearance).toEqual(appearance);
  expect(CardTemplate.fromJson(json)).toEqual(template);
});

test('a received template takes numbers as texts and leaves out null with its priority', () => {
  const json = { items: [5, null, 'c'], itemPriorities: ['low', 'medium', 'high'] };
  expect(CardTemplate.fromJson(json)).toMatchObject({ items: ['5', 'c'], itemPriorities: ['low', 'high'] });
});
