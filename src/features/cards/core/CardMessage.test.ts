import { expect, test } from 'vitest';
import { CardMessage } from './CardMessage';

const now = { micros: 1_700_000_000_000_000, isUtc: false };
const plain = CardMessage.fromJson({ id: 'm1', threadId: 'c1' }, now);
const image = { type: 'image', localPath: '/a.jpg', blobHash: 'b1', width: 640 };

test('an item comes back unchanged from its row, and without device paths from another device', () => {
  const item = CardMessage.fromJson(
    {
      ...{
        id: 'm1',
        threadId: 'c1',
        type: 'media',
        contentType: 'image',
        content: 'Sea',
        sortIndex: 3,
        groupId: ' g ',
      },
      attachment: image,
      recurrenceRule: { repeat: 'monthly', until: 1_700_000_000_123 },
      reference: { threadId: 'c1', messageId: 'm0', createdAtSnapshot: '2024-01-01T10:00:00.000' },
    },
    now,
  );
  expect(item.attachment).toMatchObject({ localPath: '/a.jpg', syncFileId: 'b1', thumbnailHash: null });
  expect(CardMessage.fromRow(CardMessage.toRow(item))).toEqual(item);
  const received = CardMessage.fromJson(JSON.parse(JSON.stringify(CardMessage.toJson(item))), now);
  expect(received).toEqual({ ...item, attachment: { ...item.attachment, localPath: null } });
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
