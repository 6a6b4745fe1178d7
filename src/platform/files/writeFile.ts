import { workerWhenNeeded } from '../calls/workerWhenNeeded';
import type { StoredFile } from './FileStore';
import type { FileWriting } from './fileWorker';
import { storedPath } from './storedPath';

const withWorker = workerWhenNeeded<FileWriting>(
  () => new Worker(new URL('./fileWorker.ts', import.meta.url), { type: 'module', name: 'files' }),
);

/** Replaces a file of the app's own storage. Older iPhones can do that in workers alone, and there the page stays free. */
export async function writeFile(folder: FileSystemDirectoryHandle, name: string, content: Blob): Promise<StoredFile> {
  const file = await folder.getFileHandle(name, { create: true });
  if ('createSyncAccessHandle' in file) return (await import('./writeStream')).writeStream(file, content.stream());
  const path = await storedPath(folder);
  return withWorker(({ files }) => files.write(path, name, content));
}
