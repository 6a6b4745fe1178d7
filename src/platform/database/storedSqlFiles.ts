/** The folder in which SQLite keeps its files, each behind a header that begins with its name. */
export const storedSqlFolder = 'database';
const headerLength = 4096;

/** The files of all databases as they lie there, by name. Needs no SQLite, so that damaged ones can be read too. */
export async function readStoredSqlFiles(): Promise<ReadonlyMap<string, Blob>> {
  const files = new Map<string, Blob>();
  const root = await navigator.storage.getDirectory();
  const folder = await (await root.getDirectoryHandle(storedSqlFolder)).getDirectoryHandle('.opaque');
  for await (const entry of folder.values()) {
    if (entry.kind !== 'file') continue;
    const file = await (entry as FileSystemFileHandle).getFile();
    const [name = ''] = (await file.slice(0, headerLength).text()).split('\0');
    if (name && file.size > headerLength) files.set(name.replace('/', ''), file.slice(headerLength));
  }
  return files;
}

/** False once the browser has cleared them away. */
export async function hasStoredSqlFiles(): Promise<boolean> {
  try {
    await (await navigator.storage.getDirectory()).getDirectoryHandle(storedSqlFolder);
    return true;
  } catch (error) {
    return (error as DOMException).name !== 'NotFoundError';
  }
}

/** Only while no database is open. */
export async function removeStoredSqlFiles(): Promise<void> {
  const root = await navigator.storage.getDirectory();
  await root.removeEntry(storedSqlFolder, { recursive: true });
}
