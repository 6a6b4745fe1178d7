import type { BackupPrefix } from './BackupEngine';

const name = 'cards_backup_temporary';
/** A bundle stays there while the user decides where it goes, and while the browser saves it. */
let isInUse = false;

/** For files on their way in or out. */
export async function openTemporaryFolder(): Promise<FileSystemDirectoryHandle> {
  return (await navigator.storage.getDirectory()).getDirectoryHandle(name, { create: true });
}

/** For one bundle on its way out. The one before it of the same kind has left. */
export async function emptyFolderFor(prefix: BackupPrefix): Promise<FileSystemDirectoryHandle> {
  isInUse = true;
  const folder = await openTemporaryFolder();
  await folder.removeEntry(prefix, { recursive: true }).catch(() => {}); // At first there is none.
  return folder.getDirectoryHandle(prefix, { create: true });
}

/** After a start: what was saved or shared has left. */
export async function removeTemporaryFolder(): Promise<void> {
  if (isInUse) return;
  await (await navigator.storage.getDirectory()).removeEntry(name, { recursive: true }).catch(() => {}); // Often there is none.
}
