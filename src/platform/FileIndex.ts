import type { BlobFolders } from './BlobFolders';
import { writeFile } from './writeFile';

const fileName = 'index.json';
/** An empty file for each new one, by its name and size, until the index is stored. */
const newFilesName = 'new';
const pauseMillis = 1000;

/**
 * Which files are here, with their sizes, in memory and in one small file: asking thousands of folders takes seconds.
 * What was removed right before a crash goes with `reconcile`.
 */
export class FileIndex {
  private timer: ReturnType<typeof setTimeout> | null = null;

  private constructor(
    public folders: BlobFolders,
    private readonly sizes: Map<string, number>,
  ) {}

  static async open(folders: BlobFolders): Promise<FileIndex> {
    const [sizes, names] = await Promise.all([readSizes(folders), openNewFiles(folders).then(namesIn)]);
    const index = new FileIndex(folders, sizes);
    for (const [hash = '', size] of names.map((name) => name.split('-'))) index.set(hash, Number(size));
    return index;
  }

  list(): readonly string[] {
    return [...this.sizes.keys()];
  }

  get(hash: string): number | undefined {
    return this.sizes.get(hash);
  }

  set(hash: string, size: number): void {
    if (this.sizes.get(hash) === size) return;
    this.sizes.set(hash, size);
    this.save();
  }

  /** After this, a crash does not make the app forget the file. */
  async add(hash: string, size: number): Promise<void> {
    this.set(hash, size); // First: whoever stores the index takes away only names that it contains.
    await (await openNewFiles(this.folders)).getFileHandle(`${hash}-${size}`, { create: true });
  }

  delete(hash: string): void {
    if (this.sizes.delete(hash)) this.save();
  }

  async reconcile(): Promise<void> {
    const before = new Map(this.sizes);
    const found = await listSizes(this.folders.files);
    // What came or went during the search is known better here.
    for (const [hash, size] of found) if (this.sizes.get(hash) === before.get(hash)) this.set(hash, size);
    for (const hash of before.keys()) if (!found.has(hash)) this.delete(hash);
  }

  private save(): void {
    this.timer ??= setTimeout(() => {
      this.timer = null;
      this.write().catch((error) => console.warn('The list of files could not be stored.', error));
    }, pauseMillis);
  }

  private async write(): Promise<void> {
    const newFiles = await openNewFiles(this.folders);
    const stored = await namesIn(newFiles);
    const text = JSON.stringify(Object.fromEntries(this.sizes));
    await writeFile(this.folders.home, fileName, new Blob([text]));
    for (const name of stored) await newFiles.removeEntry(name).catch(() => {}); // The write before may have been slow.
  }
}

function openNewFiles({ home }: BlobFolders): Promise<FileSystemDirectoryHandle> {
  return home.getDirectoryHandle(newFilesName, { create: true });
}

async function readSizes({ home, files }: BlobFolders): Promise<Map<string, number>> {
  try {
    const saved = await (await home.getFileHandle(fileName)).getFile();
    return new Map<string, number>(Object.entries(JSON.parse(await saved.text())));
  } catch {
    return listSizes(files);
  }
}

async function namesIn(folder: FileSystemDirectoryHandle): Promise<readonly string[]> {
  const names: string[] = [];
  for await (const name of folder.keys()) names.push(name);
  return names;
}

async function listSizes(files: FileSystemDirectoryHandle): Promise<Map<string, number>> {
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
