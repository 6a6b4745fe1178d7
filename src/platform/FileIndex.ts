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
    private readonly home: FileSystemDirectoryHandle,
    private readonly files: FileSystemDirectoryHandle,
    private readonly newFiles: FileSystemDirectoryHandle,
    private readonly sizes: Map<string, number>,
  ) {}

  static async open(home: FileSystemDirectoryHandle, files: FileSystemDirectoryHandle): Promise<FileIndex> {
    const newFiles = await home.getDirectoryHandle(newFilesName, { create: true });
    const [sizes, names] = await Promise.all([readSizes(home, files), namesIn(newFiles)]);
    const index = new FileIndex(home, files, newFiles, sizes);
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
    await this.newFiles.getFileHandle(`${hash}-${size}`, { create: true });
  }

  delete(hash: string): void {
    if (this.sizes.delete(hash)) this.save();
  }

  async reconcile(): Promise<void> {
    const before = new Map(this.sizes);
    const found = await listSizes(this.files);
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
    const stored = await namesIn(this.newFiles);
    const text = JSON.stringify(Object.fromEntries(this.sizes));
    await writeFile(this.home, fileName, new Blob([text]));
    for (const name of stored) await this.newFiles.removeEntry(name);
  }
}

async function readSizes(home: FileSystemDirectoryHandle, files: FileSystemDirectoryHandle) {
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
