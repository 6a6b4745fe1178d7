import { expect, test, vi } from 'vitest';
import { memoryFolder, WebFileFolder, writeFile } from '#platform';

test('tidying after a start takes what an earlier run left, not the backup that is being saved', async () => {
  const root = memoryFolder();
  vi.stubGlobal('navigator', { storage: { getDirectory: async () => root } });
  const start = () => {
    vi.resetModules();
    return import('./temporaryFolder');
  };
  const earlier = await start();
  await writeFile(await earlier.emptyFolderFor('corvelin_backup'), 'old', new Blob(['x']));
  const { emptyFolderFor, removeTemporaryFolder, openTemporaryFolder } = await start();
  await removeTemporaryFolder();
  const earlierFolder = (await openTemporaryFolder()).getDirectoryHandle('corvelin_backup');
  await expect(earlierFolder).rejects.toThrow();

  const folder = await emptyFolderFor('corvelin_backup');
  await writeFile(folder, 'new', new Blob(['x']));
  await emptyFolderFor('corvelin_autoexport');
  await removeTemporaryFolder();
  const kept = await (await openTemporaryFolder()).getDirectoryHandle('corvelin_backup');
  expect(await new WebFileFolder(kept).list()).toEqual(['new']);
});
