import { backupPrefixes, isBackupName } from './backupNames';

/** Of every bundle, until it is complete. */
export const unfinishedName = 'unfinished.part';

export function openSnapshotFolder(root: FileSystemDirectoryHandle): Promise<FileSystemDirectoryHandle> {
  return root.getDirectoryHandle('cards_auto_backups', { create: true });
}

/** What is left of a snapshot during which the app ended; it can be as large as all photos. */
export async function removeUnfinishedSnapshot(): Promise<void> {
  const folder = await openSnapshotFolder(await navigator.storage.getDirectory());
  await folder.removeEntry(unfinishedName).catch(() => {}); // Usually there is none.
}

/** Needs no open notes. */
export async function hasSnapshots(): Promise<boolean> {
  const folder = await openSnapshotFolder(await navigator.storage.getDirectory());
  for await (const name of folder.keys()) if (isBackupName(name, backupPrefixes.snapshot)) return true;
  return false;
}
