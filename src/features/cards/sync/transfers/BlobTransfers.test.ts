import { afterEach, beforeEach, expect, test } from 'vitest';
import { openTestCardStore } from '#features/cards/core';
import { asRemote, FixedClock, memoryFolder, OpfsFileStore } from '#platform';
import { TestWebDavServer } from '../testing/TestWebDavServer';
import { BlobPresence } from './BlobPresence';
import type { BlobTransferState } from './BlobTransferState';
import { BlobTransfers } from './BlobTransfers';

let server: TestWebDavServer;
beforeEach(async () => {
  server = await TestWebDavServer.start();
});
afterEach(() => server.end());

async function openPhone() {
  const files = await OpfsFileStore.open(memoryFolder());
  const { sql } = await openTestCardStore();
  const states: BlobTransferState[] = [];
  const presence = new BlobPresence(sql, new FixedClock());
  const transfers = new BlobTransfers(asRemote(files), presence, (state) => states.push(state));
  const folder = { remote: server.open(), target: 'target', record: () => {} };
  return {
    files,
    states,
    transfers,
    add: async (...texts: string[]) => Promise.all(texts.map(async (text) => (await files.add(new Blob([text]))).hash)),
    upload: (hashes: readonly string[]) => transfers.upload(folder, hashes),
    download: (hashes: readonly string[]) => transfers.download(folder, hashes),
  };
}

const unknown = 'f'.repeat(64);
const sent = () => server.requests.filter((request) => request.startsWith('PUT'));

test('files come to the server once, and from there to other phones', async () => {
  const [phone, other] = [await openPhone(), await openPhone()];
  const hashes = await phone.add('photo', 'video');
  await phone.upload([...hashes, ...hashes, unknown]);
  await phone.upload(hashes);
  await other.add('photo');
  expect(sent()).toHaveLength(2);
  expect(phone.states.at(-1)?.failedUploads).toEqual(new Map([[unknown, { reason: 'missingLocal', attempts: 1 }]]));
  expect(phone.transfers.deferredUploads).toEqual([]);

  expect(await other.download([...hashes, unknown])).toBe(1);
  expect(await (await other.files.read(hashes[1] ?? ''))?.text()).toBe('video');
  expect(other.transfers.deferredDownloads).toEqual([unknown]);
  expect(other.states.at(-1)).toMatchObject({ batches: [], awaited: new Set([unknown]) });
});

test('what broke off half-way is sent again, and never taken for the file', async () => {
  const [phone, other] = [await openPhone(), await openPhone()];
  const [hash = ''] = await phone.add('a long video');
  const folder = `blobs/sha256/${hash.slice(0, 2)}/${hash.slice(2, 4)}`;
  await server.open().makeFolder(folder);
  await server.open().write(`${folder}/${hash}`, new Blob(['a long']));
  expect(await other.download([hash])).toBe(0);
  expect(other.files.has(hash)).toBe(false);
  await phone.upload([hash]);
  expect(await other.download(other.transfers.deferredDownloads)).toBe(1);
  expect(other.transfers.deferredDownloads).toEqual([]);
});

test('one file that fails holds up no other', async () => {
  const phone = await openPhone();
  const [large = '', ...others] = await phone.add('large', 'a', 'b');
  server.refuse = (request) => (request.startsWith('PUT') && request.endsWith(large) ? 413 : null);
  await phone.upload([large, ...others]);
  expect(phone.states.at(-1)?.failedUploads).toEqual(new Map([[large, { reason: 'tooLarge', attempts: 1 }]]));
  server.refuse = () => null;
  await phone.upload(phone.transfers.deferredUploads);
  expect(phone.transfers.deferredUploads).toEqual([]);
});

test('a batch stops when the server wants a pause, and all its files go after it', async () => {
  const phone = await openPhone();
  const hashes = await phone.add('a', 'b', 'c');
  server.refuse = () => (sent().length > 1 ? 429 : null);
  await expect(phone.upload(hashes)).rejects.toMatchObject({ kind: 'later' });
  expect(server.requests.at(-1)).toBe(sent()[1]);
  expect(phone.transfers.deferredUploads).toEqual(hashes.slice(1));
  server.refuse = () => null;
  await phone.upload(phone.transfers.deferredUploads);
  expect(phone.transfers.deferredUploads).toEqual([]);
});
