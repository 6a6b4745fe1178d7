import { type BlobFolders, openBlobFolders } from './BlobFolders';

export const indexName = 'index.json';
/** An empty file for each new one, by its name and size, until the index is stored. */
const newFilesName = 'new';

/** Which files are there, by their hashes. The store's worker reads that for the page, which has enough to do at the start. */
export async function readFileSizes(root: FileSystemDirectoryHandle): Promise<Map<string, number>> {
  const folders = await openBlobFolders(root);
  const names = await namesIn(await openNewFiles(folders)); // First: another page may just be storing them in the index.
  const sizes = (await readIndex(folders)) ?? (await listSizes(folders.files));
  for (const [hash = '', size] of names.map((name) => name.split('-'))) sizes.set(hash, Number(size));
  return sizes;
}

export function openNewFiles({ home }: BlobFolders): Promise<FileSystemDirectoryHandle> {
  return home.getDirectoryHandle(newFilesName, { create: true });
}

/** Null when there is none, or only a part of it because the app ended while it was stored. */
export async function readIndex({ home }: BlobFolders): Promise<Map<string, number> | null> {
  try {
    const saved = await (await home.getFileHandle(indexName)).getFile();
    return new Map<string, number>(Object.entries(JSON.parse(await saved.text())));
  } catch {
    return null;
  }
}

export async function namesIn(folder: FileSystemDirectoryHandle): Promise<readonly string[]> {
  const names: string[] = [];
  for await (const name of folder.keys()) names.push(name);
  return names;
}

export async function listSizes(files: FileSystemDirectoryHandle): Promise<Map<string, number>> {
  const sizes = new Map<string, number>();
  const visit = async (folder: FileSystemDirectoryHandle): Promise<void> => {
    const visits: Promise<unknown>[] = [];
    for await (const entry of folder.values()) {
      if (entry.kind === 'directory') visits.push(visit(entry as FileSystemDirectoryHandle));
      else visits.push((entry as FileSystemFileHandle).getFile().then((file) => sizes.set(entry.name, file.size)));
    }
    await Promise.all(visits);
  };
  await visit(files);
  return sizes;
}
