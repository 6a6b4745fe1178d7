import { type BlobFolders, openBlobFolders } from './BlobFolders';

export const indexName = 'index.json';
/** An empty file for each new one, by its name and size, until the index is stored. */
const newFilesName = 'new';

/** Which files are there, by their hashes. The store's worker reads that for the page, which has enough to do at the start. */
export async function readFileSizes(root: FileSystemDirectoryHandle): Promise<Map<string, number>> {
  const folders = await openBlobFolders(root);
  const [sizes, names] = await Promise.all([readIndex(folders), openNewFiles(folders).then(namesIn)]);
  for (const [hash = '', size] of names.map((name) => name.split('-'))) sizes.set(hash, Number(size));
  return sizes;
}

export function openNewFiles({ home }: BlobFolders): Promise<FileSystemDirectoryHandle> {
  return home.getDirectoryHandle(newFilesName, { create: true });
}

async function readIndex({ home, files }: BlobFolders): Promise<Map<string, number>> {
  try {
    const saved = await (await home.getFileHandle(indexName)).getFile();
    return new Map<string, number>(Object.entries(JSON.parse(await saved.text())));
  } catch {
    return listSizes(files);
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
