import type { BlobFolders } from './BlobFolders';
import { indexName, listSizes, namesIn, openNewFiles, readIndex } from './readFileSizes';
import { writeFile } from './writeFile';

const pauseMillis = 1000;

/**
 * Which files are here, with their sizes, in memory and in one small file: asking thousands of folders takes seconds.
 * What was removed right before a crash goes with `reconcile`.
 */
export class FileIndex {
  private timer: ReturnType<typeof setTimeout> | null = null;

  /** `sizes` is what `readFileSizes` found at the start. */
  constructor(
    private readonly folders: () => Promise<BlobFolders>,
    private readonly sizes: Map<string, number>,
  ) {}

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
    await (await openNewFiles(await this.folders())).getFileHandle(`${hash}-${size}`, { create: true });
  }

  delete(hash: string): void {
    if (this.sizes.delete(hash)) this.save();
  }

  async reconcile(): Promise<void> {
    const before = new Map(this.sizes);
    const folders = await this.folders();
    const found = await listSizes(folders.files);
    // What came or went during the search is known better here.
    for (const [hash, size] of found) if (this.sizes.get(hash) === before.get(hash)) this.set(hash, size);
    for (const hash of before.keys()) if (!found.has(hash)) this.delete(hash);
    if (!(await readIndex(folders))) this.save(); // Or every start would search all folders.
  }

  private save(): void {
    this.timer ??= setTimeout(() => {
      this.timer = null;
      this.write().catch((error) => console.warn('The list of files could not be stored.', error));
    }, pauseMillis);
  }

  private async write(): Promise<void> {
    const folders = await this.folders();
    const newFiles = await openNewFiles(folders);
    const stored = await namesIn(newFiles);
    const text = JSON.stringify(Object.fromEntries(this.sizes));
    await writeFile(folders.home, indexName, new Blob([text]));
    for (const name of stored) await newFiles.removeEntry(name).catch(() => {}); // The write before may have been slow.
  }
}
