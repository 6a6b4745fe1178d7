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

/** Every field, none as it is by default: a new one must find its way into all forms. */
const whole: CardThread = {
  id: 'c1',
  title: 'Trip',
  colorValue: 4,
  isPinned: true,
  sortIndex: 12,
  kind: 'checklist',
  templateId: 't1',
  isArchived: true,
  deletedAt: { micros: 1_700_000_000_000_005, isUtc: true },
  reminderAt: { micros: 1_700_000_000_000_006, isUtc: false },
  reminderToAlarm: false,
  reminderToCalendar: true,
  recurrenceRule: { repeat: 'weekly', alertMinutesBefore: 5, alertMethod: 'alarm', until: now, isAllDay: true },
  preview: 'Tent',
  previewType: 'todo',
  chatSettings: {
    senderName: 'Ann',
    receiverName: 'Bob',
    showAvatars: false,
    hideCompletedTodos: true,
    showCompletedInNote: false,
    avatarAlignment: 'top',
    senderAvatarPath: '/ann.png',
    receiverAvatarPath: '/bob.png',
    avatarsUseGlobal: false,
    defaultAuthor: 'receiver',
    chatBackgroundColorValue: 1,
    chatBackgroundImagePath: '/sea.png',
    chatBackgroundUsesGlobal: false,
    senderBubbleColorValue: 2,
    receiverBubbleColorValue: 3,
    draftInput: 'half a',
    leadingIconKey: 'palette',
    stickyBackgroundIllustrationKey: 'corv_paint',
    stickyBackgroundIllustrationOpacity: 0.25,
    stickyBackgroundImagePath: `cards/blobs/sha256/ab/ab/${digest}`,
    stickyBackgroundImageOpacity: 0.5,
    todoGroups: [{ id: 'g', name: 'Food', sortIndex: 1, colorIndex: 2 }],
    ungroupedName: 'Rest',
    ungroupedColorIndex: 4,
    ungroupedSortIndex: 5,
  },
  stickySettings: { iconKey: 'palette' },
  hideFromStickyView: true,
  hideFromChatView: true,
  createdAt: { micros: 1_700_000_000_000_007, isUtc: false },
  updatedAt: { micros: 1_700_000_000_000_008, isUtc: false },
  partTimes: { pin: 5 },
};

test('every field of a card comes through its row and its exchange form', () => {
  const usual = read({});
  expect(unchangedFields(whole, usual)).toEqual([]);
  expect(unchangedFields(whole.chatSettings, usual.chatSettings)).toEqual([]);

  const row = CardThread.toRow(whole);
  expect(CardThread.fromRow(row, texts)).toEqual(whole);
  expect(row.deleted_at).toBe('2023-11-14T22:13:20.000005Z');

  const ofOneDevice = [
    ...['senderAvatarPath', 'receiverAvatarPath', 'avatarsUseGlobal', 'chatBackgroundImagePath'],
    ...['chatBackgroundUsesGlobal', 'senderBubbleColorValue', 'receiverBubbleColorValue', 'draftInput'],
  ];
  const usualThere = Object.entries(usual.chatSettings).filter(([key]) => ofOneDevice.includes(key));
  const chatSettings = { ...whole.chatSettings, ...Object.fromEntries(usualThere) };
  expect(read(JSON.parse(JSON.stringify(CardThread.toJson(whole))))).toEqual({ ...whole, chatSettings });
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

test('what another version of the app does not name stays, except for the trash', () => {
  expect(read({ id: 'c1' }, whole)).toEqual({ ...whole, deletedAt: null });
  const { recurrenceRule } = read({ id: 'c1', recurrenceRule: { repeat: 'daily' } }, whole);
  expect(recurrenceRule).toMatchObject({ repeat: 'daily', until: null, isAllDay: false });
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

function unchangedFields<T extends object>(record: T, usual: T): string[] {
  const keys = Object.keys(record) as (keyof T & string)[];
  return keys.filter((key) => JSON.stringify(record[key]) === JSON.stringify(usual[key]));
}
