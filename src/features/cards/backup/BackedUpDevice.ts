import { vi } from 'vitest';
import { openTestCardStore } from '#features/cards/core';
import { asRemote, memoryFolder, OpfsFileStore } from '#platform';
import type { CardsBackupImportMode, CardsBackupImportResult } from './BackupEngine';
import { BackupStore } from './BackupStore';
import { buildBundle } from './buildBundle';
import { unpackBackup } from './unpackBackup';

/** A device for tests, with real cards, settings and files in memory. */
export async function openBackedUpDevice() {
  const root = memoryFolder();
  vi.stubGlobal('navigator', { storage: { estimate: async () => ({}), getDirectory: async () => root } });
  const device = await openTestCardStore();
  const files = await OpfsFileStore.open(memoryFolder());
  const backup = new BackupStore(device.store, device.preferences, device.sql, (work) => work());
  const backUp = async (): Promise<File> => {
    const folder = memoryFolder();
    const name = await buildBundle(await backup.read(), asRemote(files), folder, 'corvelin_backup');
    return (await folder.getFileHandle(name)).getFile();
  };
  const restore = async (file: Blob, mode: CardsBackupImportMode): Promise<CardsBackupImportResult> => {
    const { damagedFileCount, ...content } = await unpackBackup(file, mode, asRemote(files), {
      expect: async () => {},
    });
    return { ...(await backup.restore(content, mode)), damagedFileCount };
  };
  const everything = () => ({
    threads: device.store.loadThreads(),
    items: device.store.loadThreads().map(({ id }) => device.store.loadMessages(id)),
    templates: device.store.loadTemplates(),
    preferences: device.preferences.entries(''),
    files: files.list().toSorted(),
  });
  return { ...device, files, backUp, restore, everything };
}
