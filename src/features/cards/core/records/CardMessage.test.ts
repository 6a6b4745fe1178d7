import { expect, test } from 'vitest';
import { CardMessage } from './CardMessage';

const now = { micros: 1_700_000_000_000_000, isUtc: false };
const plain = CardMessage.fromJson({ id: 'm1', threadId: 'c1' }, now);

/** Every field, none as it is by default: a new one must find its way into both forms. */
const whole: CardMessage = {
  id: 'm2',
  threadId: 'c2',
  author: 'receiver',
  type: 'media',
  content: 'Sea',
  createdAt: { micros: 1_700_000_000_000_005, isUtc: false },
  sortIndex: 3,
  isCompleted: true,
  completedAt: { micros: 1_700_000_000_000_006, isUtc: false },
  priority: 'high',
  groupId: 'g',
  reminderAt: { micros: 1_700_000_000_000_007, isUtc: true },
  reminderToAlarm: false,
  reminderToCalendar: true,
  recurrenceRule: { repeat: 'monthly', alertMinutesBefore: 5, alertMethod: 'alarm', until: now, isAllDay: true },
  contentType: 'location',
  attachment: { type: 'location', latitude: 48.85, longitude: 2.35, address: 'Quai', name: 'Café', snapshotPath: null },
  reference: {
    threadId: 'c1',
    messageId: 'm1',
    contentSnapshot: 'Where?',
    authorSnapshot: 'receiver',
    typeSnapshot: 'todo',
    contentTypeSnapshot: 'voice',
    createdAtSnapshot: { micros: 1_700_000_000_000_008, isUtc: false },
  },
};

test('every field of an item comes through its row and its exchange form', () => {
  const keys = Object.keys(whole) as (keyof CardMessage)[];
  expect(keys.filter((key) => JSON.stringify(whole[key]) === JSON.stringify(plain[key]))).toEqual([]);
  expect(CardMessage.fromRow(CardMessage.toRow(whole))).toEqual(whole);
  expect(CardMessage.fromJson(JSON.parse(JSON.stringify(CardMessage.toJson(whole))), now)).toEqual(whole);
});

test('the paths of this device stay in its row', () => {
  const image = { type: 'image', localPath: '/a.jpg', thumbnailPath: '/b.jpg', blobHash: 'b1', width: 640 };
  const item = CardMessage.fromJson({ id: 'm1', threadId: 'c1', attachment: image }, now);
  expect(item.attachment).toMatchObject({ localPath: '/a.jpg', syncFileId: 'b1', thumbnailHash: null });
  expect(CardMessage.fromRow(CardMessage.toRow(item))).toEqual(item);
  const received = CardMessage.fromJson(JSON.parse(JSON.stringify(CardMessage.toJson(item))), now);
  expect(received).toEqual({ ...item, attachment: { ...item.attachment, localPath: null, thumbnailPath: null } });
});

test.each([
  ['a group of blanks', { group_id: ' ' }, { groupId: null }],
  ['an unreadable sort index', { sort_index: 'first' }, { sortIndex: now.micros }],
  ['no alarm flag', { reminder_to_alarm: null }, { reminderToAlarm: true }],
  ['a type in other letters', { type: 'Todo', priority: null }, { type: 'idea', priority: 'none' }],
  ['a broken attachment', { attachment_json: '{"type":"image","width":"640"}' }, { attachment: null }],
  ['an attachment of a later version', { attachment_json: '{"type":"hologram"}' }, { attachment: null }],
  ['a broken repeat rule', { recurrence_rule_json: '{' }, { recurrenceRule: null }],
  ['a quote of nothing', { reference_json: '{"threadId":" ","messageId":"m"}' }, { reference: null }],
])('an item row with %s stays readable', (_, columns, fields) => {
  expect(CardMessage.fromRow({ ...CardMessage.toRow(plain), ...columns })).toMatchObject(fields);
});

test.each([
  ['the alarm flag of older versions', { repeat: 'weekly', alarm: true }, { repeat: 'weekly', alertMethod: 'alarm' }],
  ['an unknown alert', { alertMethod: 'sms' }, { repeat: 'never', alertMethod: 'alert', alertMinutesBefore: 0 }],
])('a repeat rule with %s', (_, recurrenceRule, fields) => {
  expect(CardMessage.fromJson({ recurrenceRule }, now).recurrenceRule).toMatchObject(fields);
});
