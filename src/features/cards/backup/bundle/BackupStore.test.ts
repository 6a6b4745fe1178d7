import { expect, test } from 'vitest';
import { newCardMessage } from '#features/cards/core';
import { asRemote, memoryFolder, WebFileFolder } from '#platform';
import { buildBundle } from './buildBundle';
import { openTestBackupDevice } from './openTestBackupDevice';

test('an entry that is moved to another note while a backup is being made is not missing there', async () => {
  const { store, clock, backup } = await openTestBackupDevice();
  const [later, first] = [store.createThread({ title: 'Read later' }).id, store.createThread({ title: 'First' }).id];
  const add = (id: string, threadId: string) => store.addMessage(newCardMessage({ id, threadId }, clock.now()));
  for (let number = 0; number < 300; number++) add(`${number}`, first);
  add('passport', later);
  const reading = backup.read(); // It stops after some hundred entries.
  store.moveMessage(later, 'passport', first, {});
  const { cards, counts } = await reading;
  expect(counts.itemCount).toBe(301);
  expect(await cards.text()).toContain('passport');
});

test('a backup that lacks an entry is none', async () => {
  const { store, clock, backup, files } = await openTestBackupDevice();
  store.addMessage(newCardMessage({ threadId: store.createThread({}).id }, clock.now()));
  const { counts, ...content } = await backup.read();
  const folder = memoryFolder();
  const options = { prefix: 'corvelin_backup', isSnapshot: false };
  const building = buildBundle({ ...content, counts: { ...counts, itemCount: 2 } }, asRemote(files), folder, options);
  await expect(building).rejects.toThrow('incomplete');
  expect(await new WebFileFolder(folder).list()).toEqual([]);
});

test.each(['merge', 'overwrite'] as const)(
  'a restore tells how far it is, and is whole or undone: %s',
  async (mode) => {
    const { backup, store } = await openTestBackupDevice();
    const own = store.createThread({ title: 'Mine' });
    const threads = Array.from({ length: 250 }, (_, id) => ({ id: `${id}`, title: `Note ${id}` }));
    const content = { cards: new Blob([JSON.stringify({ threads })]), preferences: null, pictures: new Map() };
    const restore = (tell: (part: number) => void) =>
      backup.restore(content, mode, { postMessage: tell } as unknown as MessagePort);
    const fail = (part: number) => {
      if (part > 0.5) throw new Error('The disk is gone');
    };
    await expect(restore(fail)).rejects.toThrow('The disk is gone');
    expect(store.loadThreads()).toEqual([own]);
    const parts: number[] = [];
    await restore((part) => parts.push(part));
    expect(store.loadThreads()).toHaveLength(mode === 'merge' ? 251 : 250);
    expect(parts).toEqual(Array.from({ length: 100 }, (_, percent) => percent / 100));
  },
);

test.each(['merge', 'overwrite'] as const)(
  'a note from which an entry was moved last shows the time of that also out of a backup: %s',
  async (mode) => {
    const { store, clock, backUp } = await openTestBackupDevice();
    const [first, other] = [store.createThread({ title: 'First' }).id, store.createThread({ title: 'Other' }).id];
    store.addMessage(newCardMessage({ id: 'passport', threadId: first }, clock.now()));
    clock.advance(60_000);
    store.moveMessage(first, 'passport', other, {});
    const before = store.loadThread(first)?.updatedAt.micros;
    const fresh = await openTestBackupDevice();
    fresh.clock.advance(120_000);
    await fresh.restore(await backUp(), mode);
    expect(fresh.store.loadThread(first)?.updatedAt.micros).toBe(before);
  },
);
