import { expect, test } from 'vitest';
import { CardThread } from './CardThread';
import type { JsonMap } from './valueCoding';

const texts = { senderName: 'Me', receiverName: 'Them' };
const now = { micros: 1_700_000_000_000_000, isUtc: false };
const digest = 'ab'.repeat(32);
const read = (json: JsonMap, stored: CardThread | null = null) => CardThread.fromJson(json, { stored, texts, now });

const stored: CardThread = {
  ...read({ id: 'c1', hideFromChatView: true, chatSettings: { ungroupedName: 'Rest', draftInput: 'half a' } }),
  reminderAt: now,
};

test('a card comes back unchanged from its row', () => {
  const card: CardThread = {
    ...stored,
    deletedAt: { micros: 1_700_000_000_000_005, isUtc: true },
    recurrenceRule: { repeat: 'weekly', alertMinutesBefore: 5, alertMethod: 'alarm', until: now, isAllDay: true },
    previewType: 'todo',
    chatSettings: {
      ...stored.chatSettings,
      senderAvatarPath: '/me.png',
      stickyBackgroundImagePath: '/device/picture.png',
      todoGroups: [{ id: 'g', name: 'Food', sortIndex: 1, colorIndex: 2 }],
    },
  };
  const row = CardThread.toRow(card);
  expect(CardThread.fromRow(row, texts)).toEqual(card);
  expect(row.deleted_at).toBe('2023-11-14T22:13:20.000005Z');
});

test.each([
  ['without a sort index takes its time of change', { updatedAt: '1970-01-01T00:00:00.000007Z' }, { sortIndex: 7 }],
  ['without a time of change takes its creation', { createdAt: '1970-01-01T00:00:01Z' }, { sortIndex: 1_000_000 }],
  ['without any time takes the current one', {}, { createdAt: now, updatedAt: now, reminderToAlarm: true }],
  ['with a preview of an unknown type', { previewType: 'link' }, { previewType: 'idea' }],
  ['with unreadable optional times', { reminderAt: 12, deletedAt: 'yesterday' }, { reminderAt: null, deletedAt: null }],
])('a received card %s', (_, json, fields) => {
  expect(read(json)).toMatchObject(fields);
});

test.each([
  ['keeps what was not named', {}, { ungroupedName: 'Rest', stickyBackgroundImagePath: null }],
  ['clears what is named as null', { ungroupedName: null }, { ungroupedName: null }],
  ['never takes another draft', { draftInput: 'theirs' }, { draftInput: 'half a' }],
  [
    'finds its picture by digest',
    { stickyBackgroundImageBlobHash: digest.toUpperCase() },
    { stickyBackgroundImagePath: `cards/blobs/sha256/ab/ab/${digest}` },
  ],
])('settings received for a stored card: %s', (_, chatSettings, fields) => {
  const card = read({ id: 'c1', chatSettings }, stored);
  expect(card.chatSettings).toMatchObject(fields);
  expect(card.hideFromChatView).toBe(true);
});

test.each([
  ['a stored one by digest', `cards/blobs/sha256/ab/ab/${digest}`, { hash: digest, opacity: 0.5 }],
  ['none as null', null, { hash: null, opacity: null }],
  ['a file of this device not at all', '/photos/1.jpg', { hash: undefined, opacity: undefined }],
])('the exchange form names the picture: %s', (_, stickyBackgroundImagePath, expected) => {
  const chatSettings = { ...stored.chatSettings, stickyBackgroundImagePath, stickyBackgroundImageOpacity: 0.5 };
  const written: JsonMap = CardThread.toJson({ ...stored, chatSettings }).chatSettings;
  const { stickyBackgroundImageBlobHash: hash, stickyBackgroundImageOpacity: opacity } = written;
  expect({ hash, opacity }).toEqual(expected);
  expect(written).not.toHaveProperty('draftInput');
});

test('a wrongly typed key or column stops the card', () => {
  expect(() => read({ title: 5 })).toThrow('"title" is not a text');
  expect(() => CardThread.fromRow({ ...CardThread.toRow(stored), created_at: 'soon' }, texts)).toThrow('created_at');
  expect(() => CardThread.fromRow({ ...CardThread.toRow(stored), chat_settings_json: '{' }, texts)).toThrow();
});
