import { afterEach, expect, test, vi } from 'vitest';
import { memoryFolder, WebFileFolder } from '#platform';
import { openFiles } from './openFiles';

afterEach(() => vi.unstubAllGlobals());

test('a photo comes back with its snapshot after its note was deleted for ever', async () => {
  const root = memoryFolder();
  vi.stubGlobal('navigator', { storage: { getDirectory: async () => root } });
  const files = await openFiles(String);
  const [{ hash }, unnamed] = [await files.add(new Blob(['photo'])), await files.add(new Blob(['other photo']))];
  const snapshots = new WebFileFolder(await root.getDirectoryHandle('cards_auto_backups', { create: true }));
  const name = 'corvelin_autobackup_20260305_080000.cvbackup';
  for (const each of [name, `${name}.files`]) await snapshots.write(each, new Blob([hash]));
  await Promise.all([hash, unnamed.hash].map((each) => files.remove(each)));
  expect([hash, unnamed.hash].map((each) => files.has(each))).toEqual([true, false]);
});
