const name = 'cards_backup_temporary';

/** For a bundle on its way out, and for files on their way in. */
export async function openTemporaryFolder(): Promise<FileSystemDirectoryHandle> {
  return (await navigator.storage.getDirectory()).getDirectoryHandle(name, { create: true });
}

/** After a start nobody needs it: what was saved or shared has left. */
export async function removeTemporaryFolder(): Promise<void> {
  await (await navigator.storage.getDirectory()).removeEntry(name, { recursive: true }).catch(() => {}); // Often there is none.
}
