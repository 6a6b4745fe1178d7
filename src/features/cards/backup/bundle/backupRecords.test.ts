import { expect, test } from 'vitest';
import {
  cardToBackupJson,
  messageToBackupJson,
  readBackupCards,
  readBackupMessages,
  readBackupTemplates,
  templateToBackupJson,
} from './backupRecords';

const now = { micros: 5, isUtc: false };
const item = (json: object) => readBackupMessages([{ id: 'a', threadId: 't', ...json }], now)[0];
const card = (json: object) => readBackupCards([{ id: 't', ...json }], now)[0];

test.each([
  ['a flag as text', item({ isCompleted: '1' }), { isCompleted: true }],
  [
    'a flag that is none',
    item({ isCompleted: 'yes', reminderToAlarm: 'no' }),
    { isCompleted: false, reminderToAlarm: true },
  ],
  [
    'an item without a place',
    item({ createdAt: '1970-01-01T00:00:01.000Z', sortIndex: 1.5 }),
    { sortIndex: 1_000_000 },
  ],
  [
    'names nobody knows',
    item({ type: 'x', author: 5, priority: 'top' }),
    { type: 'idea', author: 'sender', priority: 'none' },
  ],
  [
    'a rule that is none',
    item({ recurrenceRule: { repeat: 'daily', until: 'soon' } }),
    { recurrenceRule: { repeat: 'daily', until: null } },
  ],
  [
    'an odd attachment',
    item({ attachment: { type: 'image', blobHash: 'h', width: '3' } }),
    { attachment: { blobHash: 'h', width: null } },
  ],
  [
    'numbers of another kind',
    card({ colorValue: 4278190080.0, sortIndex: '7' }),
    { colorValue: 4278190080, sortIndex: 7 },
  ],
  ['a colour that is none', card({ colorValue: 'abc', title: 3 }), { colorValue: 0, title: '' }],
  ['a card without a place', card({ updatedAt: '1970-01-01T00:00:02.000Z' }), { sortIndex: 2_000_000 }],
  ['a blank icon', card({ stickySettings: { iconKey: ' ' } }), { stickySettings: { iconKey: 'auto' } }],
  [
    'one odd setting',
    card({ chatSettings: { senderName: 5, draftInput: 'Hi' } }),
    { chatSettings: { senderName: '', draftInput: 'Hi' } },
  ],
])('%s does not cost the rest', (_, record, expected) => {
  expect(record).toMatchObject(expected);
});

test.each([
  ['a card', ['id'], readBackupCards, [card({})].map((record) => record && cardToBackupJson(record))],
  [
    'an item',
    ['id', 'threadId'],
    readBackupMessages,
    [item({})].map((record) => record && messageToBackupJson(record)),
  ],
  ['a template', ['id'], readBackupTemplates, readBackupTemplates([{ id: 'a' }]).map(templateToBackupJson)],
])('%s outlives an odd value in every field but its key', (_, keys, read, [json = {}]) => {
  const odd = [0.5, 'odd', true, ['odd'], { odd: 0.5 }];
  const lost = Object.keys(json).filter((name) => odd.some((value) => !read([{ ...json, [name]: value }], now)[0]));
  expect(lost).toEqual(keys);
});

test('of two with the same key the last counts, and what has none is left out', () => {
  const cards = readBackupCards(
    [{ id: 'a', title: '1' }, 5, { id: 'b' }, { title: 'x' }, { id: 'a', title: '2' }],
    now,
  );
  expect(cards.map(({ id, title }) => id + title)).toEqual(['a2', 'b']);
  const items = [{ id: 'a', threadId: 't' }, { id: 'a', threadId: 'u' }, { id: 'a' }, { id: '', threadId: 't' }];
  expect(readBackupMessages(items, now)).toHaveLength(2);
  expect(readBackupCards({ id: 'a' }, now)).toEqual([]);
  expect(readBackupTemplates([{ id: 't', items: [1, 'b'], groups: 5 }])).toMatchObject([
    { items: ['1', 'b'], groups: [] },
  ]);
});

test('what a later version made of an item, a card and a template comes through a backup', () => {
  const later = { altLanguage: 'x', contentType: 'contact', attachment: { type: 'contact', name: 'Anna' } };
  const ofCard = { mood: 'sunny', kind: 'album', chatSettings: { font: 'large' } };
  expect([item(later)].map((read) => read && messageToBackupJson(read))).toMatchObject([later]);
  expect([card(ofCard)].map((read) => read && cardToBackupJson(read))).toMatchObject([ofCard]);
  const template = { id: 'a', season: 'summer' };
  expect(readBackupTemplates([template]).map(templateToBackupJson)).toMatchObject([template]);
});
