import { strToU8, type ZipOptions, zipSync } from 'fflate';
import { expect, test } from 'vitest';
import { cardsBlobRelativePath } from '#features/cards/core';
import { openTestBackupDevice } from './openTestBackupDevice';

const manifest = { schema: 'corvelin.cards.backup.bundle.v2' };
const trip = { id: 'trip', title: 'Trip' };
const document = { schema: 'corvelin.cards.backup.v1', threads: [trip], messages: [], templates: [] };

/** As other versions may write them: not sealed, and with anything in it. */
function bundle(
  entries: Readonly<Record<string, object | Uint8Array | null>>,
  options: ZipOptions = {},
): Uint8Array<ArrayBuffer> {
  const all = Object.entries({ 'manifest.json': manifest, 'cards.json': document, 'prefs.json': {}, ...entries });
  const files = all.flatMap(([name, content]) => {
    if (!content) return [];
    return [[name, content instanceof Uint8Array ? content : strToU8(JSON.stringify(content))] as const];
  });
  return zipSync(Object.fromEntries(files), options) as Uint8Array<ArrayBuffer>;
}

/** Lets the archive's list say that its first file unpacks to so many bytes. */
function withSize(archive: Uint8Array<ArrayBuffer>, size: number): Uint8Array<ArrayBuffer> {
  const start = Buffer.from(archive).indexOf('PK\x01\x02', 0, 'latin1');
  new DataView(archive.buffer, archive.byteOffset).setUint32(start + 24, size, true);
  return archive;
}

function flipped(file: Uint8Array, position: number): Uint8Array<ArrayBuffer> {
  const copy = new Uint8Array(file);
  copy[position] = (copy[position] ?? 0) ^ 1;
  return copy;
}

function renamed(file: Uint8Array, before: string, after: string): Uint8Array {
  return Buffer.from(Buffer.from(file).toString('latin1').replaceAll(before, after), 'latin1');
}

const cannotBeOpened = 'The backup file cannot be opened';
const corrupted = 'The backup bundle is corrupted and cannot be decompressed';
const notJson = 'The backup file is not valid JSON';
const invalid = 'The backup file structure is invalid';

test.each<[string, (sealed: Uint8Array) => Uint8Array | object, string]>([
  ['one that was cut off', (sealed) => sealed.slice(0, -100), cannotBeOpened],
  ['its first 35 bytes', (sealed) => sealed.slice(0, 35), 'The backup file is incomplete'],
  ['its first 6 bytes', (sealed) => sealed.slice(0, 6), 'Unsupported backup file format'],
  ['another sealed format', (sealed) => flipped(sealed, 5), 'Unsupported backup file format'],
  ['a flipped bit of the nonce', (sealed) => flipped(sealed, 8), cannotBeOpened],
  ['a flipped bit of the tag', (sealed) => flipped(sealed, 35), cannotBeOpened],
  ['a flipped bit of the content', (sealed) => flipped(sealed, 40), cannotBeOpened],
  ['an open bundle that was cut off', () => bundle({}).slice(0, -30), corrupted],
  [
    'a newer bundle',
    () => bundle({ 'manifest.json': { schema: 'corvelin.cards.backup.bundle.v3' } }),
    'Unsupported backup bundle version: corvelin.cards.backup.bundle.v3',
  ],
  ['a text with a wrong letter', () => renamed(bundle({}, { level: 0 }), 'Trip', 'Trap'), corrupted],
  ['two documents in one bundle', () => renamed(bundle({ 'cards.copy': {} }), 'cards.copy', 'cards.json'), corrupted],
  ["somebody else's archive", () => bundle({ 'manifest.json': null }), 'The backup bundle is missing manifest.json'],
  ['a bundle without settings', () => bundle({ 'prefs.json': null }), 'The backup bundle is missing prefs.json'],
  ['settings that are none', () => bundle({ 'prefs.json': strToU8('{') }), 'Backup file prefs.json is not valid JSON'],
  ['settings of a wrong kind', () => bundle({ 'prefs.json': { a: 1, g: {} } }), 'Unsupported preference value: g'],
  ['a text that unpacks to gigabytes', () => withSize(bundle({}), 3e9), corrupted],
  [
    'a text that unpacks to more than it says',
    () => withSize(bundle({ 'manifest.json': new Uint8Array(1e6) }), 10),
    corrupted,
  ],
  [
    'a newer document',
    () => ({ ...document, schema: 'corvelin.cards.backup.v2' }),
    'Unsupported backup version: corvelin.cards.backup.v2',
  ],
  ['a photo', () => new Uint8Array([0xff, 0xd8, 0xff, 0xe0]), notJson],
  ['an empty file', () => new Uint8Array(), notJson],
  ["somebody else's JSON", () => ({ name: 'x' }), invalid],
  ["somebody else's messages", () => ({ messages: [{ text: 'Hi' }] }), invalid],
  ['a JSON list', () => [trip], invalid],
])('%s is refused with a clear text, and changes nothing', async (_, damage, message) => {
  const device = await openTestBackupDevice();
  device.store.createThread({ title: 'Mine' });
  device.preferences.setDouble('size', 56);
  const sealed = new Uint8Array(await (await device.backUp()).arrayBuffer());
  const damaged = damage(sealed);
  const file = new Blob([damaged instanceof Uint8Array ? new Uint8Array(damaged) : JSON.stringify(damaged)]);
  const before = device.everything();
  await expect(device.restore(file, 'overwrite')).rejects.toThrow(message);
  expect(device.everything()).toEqual(before);
});

test.each([
  ['a document without schema', { threads: [trip] }],
  ['one with a wrapper', { schema: 'quantaro.cards.backup.v1', data: { ...document, schema: 'wrong' } }],
  ['an earlier name of the app', { ...document, schema: 'brisolet.cards.backup.v1' }],
])('%s is read', async (_, json) => {
  const device = await openTestBackupDevice();
  device.preferences.setBoolean('mine', true);
  const { cardCount } = await device.restore(new Blob([JSON.stringify(json)]), 'overwrite');
  expect(cardCount).toBe(1);
  expect(device.store.loadThread('trip')?.title).toBe('Trip');
  expect(device.preferences.getBoolean('mine')).toBe(true);
});

test('pictures of earlier versions come along, and nothing from outside their folders', async () => {
  const settings = { chatBackgroundImagePath: '/data/app/cards/chat_backgrounds/b.png' };
  const card = {
    ...trip,
    chatSettings: { senderAvatarPath: 'cards/avatars/a.png', receiverAvatarPath: 'cards/avatars/../../x' },
  };
  const file = bundle({
    'cards.json': { threads: [card] },
    'prefs.json': { cards_thread_chat_global_settings_v1: JSON.stringify(settings) },
    'media/cards/avatars/a.png': strToU8('avatar'),
    'media/cards/avatars/../../x': strToU8('outside'),
    'media/cards/chat_backgrounds/b.png': strToU8('background'),
    [`blobs/${'0'.repeat(64)}`]: strToU8('nobody names it'),
  });
  const device = await openTestBackupDevice();
  await device.restore(new Blob([file]), 'overwrite');
  expect(device.files.list()).toHaveLength(2);
  const avatar = await device.files.add(new Blob(['avatar']));
  const background = await device.files.add(new Blob(['background']));
  expect(device.files.list()).toHaveLength(2);
  expect(device.store.loadThread('trip')?.chatSettings.senderAvatarPath).toBe(cardsBlobRelativePath(avatar.hash));
  expect(device.preferences.getText('cards_thread_chat_global_settings_v1')).toContain(background.hash);
});

test('a damaged photo costs nothing else', async () => {
  const hash = 'ab'.repeat(32);
  const photo = { id: 'p', threadId: 'trip', type: 'media', attachment: { type: 'image', blobHash: hash } };
  const file = bundle({ 'cards.json': { threads: [trip], messages: [photo] }, [`blobs/${hash}`]: strToU8('other') });
  const device = await openTestBackupDevice();
  expect(await device.restore(new Blob([file]), 'merge')).toMatchObject({ itemCount: 1, damagedFileCount: 1 });
  expect(device.files.list()).toEqual([]);
});
