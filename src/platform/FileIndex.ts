const fileName = 'index.json';
const pauseMillis = 1000;

/**
 * Which files are here, with their sizes, in memory and in one small file: asking thousands of folders takes seconds.
 * What a crash kept out of it comes back with `reconcile`.
 */
export class FileIndex {
  private timer: ReturnType<typeof setTimeout> | null = null;

  private constructor(
    private readonly home: FileSystemDirectoryHandle,
    private readonly files: FileSystemDirectoryHandle,
    private readonly sizes: Map<string, number>,
  ) {}

  static async open(home: FileSystemDirectoryHandle, files: FileSystemDirectoryHandle): Promise<FileIndex> {
    try {
      const saved = await (await home.getFileHandle(fileName)).getFile();
      return new FileIndex(home, files, new Map(Object.entries(JSON.parse(await saved.text()))));
    } catch {
      return new FileIndex(home, files, await listSizes(files));
    }
  }

  get(hash: string): number | undefined {
    return this.sizes.get(hash);
  }

  set(hash: string, size: number): void {
    if (this.sizes.get(hash) === size) return;
    this.sizes.set(hash, size);
    this.save();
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
    const text = JSON.stringify(Object.fromEntries(this.sizes));
    const file = await this.home.getFileHandle(fileName, { create: true });
    await new Blob([text]).stream().pipeTo(await file.createWritable());
  }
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
