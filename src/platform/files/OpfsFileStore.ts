import { type Signal, signal } from '@preact/signals';
import { type BlobFolders, openBlobFolders } from './BlobFolders';
import { FileIndex } from './FileIndex';
import type { FileStore, StoredFile } from './FileStore';
import { moveFile } from './moveFile';
import { readFileSizes } from './readFileSizes';
import { writeFile } from './writeFile';

interface SharedUrl {
  readonly url: Promise<string | null>;
  users: number;
}

/** Files in the browser's own file system. */
export class OpfsFileStore implements FileStore {
  /** For each file that was asked for before it came. */
  private readonly arrivals = new Map<string, Signal<boolean>>();
  private readonly touched = new Set<string>();
  private removals: Promise<unknown> = Promise.resolve();
  private lastPlaced: Promise<unknown> = Promise.resolve();
  private readonly urls = new Map<string, SharedUrl>();
  private readonly hashesOfUrls = new Map<string, string>();
  private readonly index: FileIndex;
  private opened: Promise<BlobFolders> | null = null;

  /**
   * The folders are opened when a file is first wanted; the first screen does not wait for that. `explainError` gives the
   * error that the caller gets when a file cannot be added. What `isNeeded` names stays until it is let go.
   */
  constructor(
    private readonly openRoot: () => Promise<FileSystemDirectoryHandle>,
    sizes: Map<string, number>,
    private readonly explainError: (error: unknown) => unknown = (error) => error,
    private readonly isNeeded: (hash: string) => Promise<boolean> = async () => false,
  ) {
    this.index = new FileIndex(() => this.folders, sizes);
  }

  static async open(
    root: FileSystemDirectoryHandle,
    explainError?: (error: unknown) => unknown,
    isNeeded?: (hash: string) => Promise<boolean>,
  ): Promise<OpfsFileStore> {
    return new OpfsFileStore(async () => root, await readFileSizes(root), explainError, isNeeded);
  }

  /**
   * Finds the files again when the browser has lost them: Safari does so with an app in the background when the phone needs
   * the memory. Addresses that were handed out before lead nowhere then.
   */
  async recover(openRoot: () => Promise<FileSystemDirectoryHandle>): Promise<void> {
    try {
      await (await this.folders).incoming.keys().next();
      return;
    } catch {} // They are lost.
    this.opened = Promise.resolve(await openBlobFolders(await openRoot()));
    this.urls.clear();
    this.hashesOfUrls.clear();
  }

  has(hash: string): boolean {
    this.touched.add(hash);
    if (this.index.get(hash) !== undefined) return true;
    const arrival = this.arrivals.get(hash) ?? signal(false);
    this.arrivals.set(hash, arrival);
    return arrival.value;
  }

  size(hash: string): number | null {
    return this.index.get(hash) ?? null;
  }

  list(): readonly string[] {
    return this.index.list();
  }

  listUntouched(): readonly string[] {
    return this.list().filter((hash) => !this.touched.has(hash));
  }

  async read(hash: string): Promise<Blob | null> {
    this.touched.add(hash);
    if (!/^[0-9a-f]{64}$/.test(hash)) return null;
    try {
      const file = await (await (await this.folderOf(hash)).getFileHandle(hash)).getFile();
      this.index.set(hash, file.size);
      return file;
    } catch (error) {
      if (!isNotFound(error)) throw error;
      this.index.delete(hash);
      return null;
    }
  }

  async add(content: Blob, expectedHash?: string): Promise<StoredFile> {
    const name = crypto.randomUUID();
    try {
      const stored = await writeFile((await this.folders).incoming, name, content);
      const { hash } = stored;
      if (expectedHash !== undefined && hash !== expectedHash)
        throw new DOMException(`Attachment blob hash mismatch: expected ${expectedHash}, got ${hash}`, 'DataError');
      this.touched.add(hash);
      const placing = this.lastPlaced.then(() => this.place(name, stored)); // The same file may come twice at once.
      this.lastPlaced = placing.catch(() => {});
      await placing;
      const arrival = this.arrivals.get(hash);
      this.arrivals.delete(hash);
      if (arrival) arrival.value = true;
      return stored;
    } catch (error) {
      await this.folders.then(({ incoming }) => incoming.removeEntry(name)).catch(() => {});
      throw this.explainError(error);
    }
  }

  remove(hash: string): Promise<void> {
    return this.removeUnless(hash, () => this.isNeeded(hash));
  }

  letGo(hash: string): Promise<void> {
    return this.removeUnless(hash, async () => false);
  }

  async reconcile(): Promise<void> {
    await this.removals;
    await this.index.reconcile();
  }

  async acquireUrl(hash: string, mimeType = ''): Promise<string | null> {
    const shared = this.urls.get(hash) ?? { url: this.createUrl(hash, mimeType), users: 0 };
    shared.users++;
    this.urls.set(hash, shared);
    let url: string | null = null;
    try {
      url = await shared.url;
      return url;
    } finally {
      if (!url && this.urls.get(hash) === shared) this.urls.delete(hash); // The file may come later.
    }
  }

  releaseUrl(url: string): void {
    const hash = this.hashesOfUrls.get(url) ?? '';
    const shared = this.urls.get(hash);
    if (!shared || --shared.users > 0) return;
    this.urls.delete(hash);
    this.hashesOfUrls.delete(url);
    URL.revokeObjectURL(url);
  }

  /** What was half written when the app ended is cleared away first. */
  private get folders(): Promise<BlobFolders> {
    this.opened ??= this.openRoot()
      .then(openBlobFolders)
      .then(async (folders) => {
        await removeAll(folders.incoming);
        return folders;
      })
      .catch((error) => {
        this.opened = null;
        throw error;
      });
    return this.opened;
  }

  private async place(name: string, { hash, size }: StoredFile): Promise<void> {
    await this.removals; // A file that is about to go is not present.
    const { incoming } = await this.folders;
    const present = await this.read(hash);
    if (present?.size === size) return incoming.removeEntry(name);
    const folder = await this.folderOf(hash, { create: true });
    await moveFile(await incoming.getFileHandle(name), folder, hash);
    await this.index.add(hash, size);
  }

  private removeUnless(hash: string, isKept: () => Promise<boolean>): Promise<void> {
    const remove = async () => {
      this.index.delete(hash); // At once: nobody may count on it any more.
      try {
        if (!(await isKept())) await (await this.folderOf(hash)).removeEntry(hash);
        await this.read(hash); // The index has it again, or not, whoever read it meanwhile.
      } catch (error) {
        if (!isNotFound(error)) throw error;
      }
    };
    const removal = remove();
    this.removals = Promise.allSettled([this.removals, removal]);
    return removal;
  }

  private async createUrl(hash: string, mimeType: string): Promise<string | null> {
    const file = await this.read(hash);
    if (!file) return null;
    const url = URL.createObjectURL(file.slice(0, file.size, mimeType));
    this.hashesOfUrls.set(url, hash);
    return url;
  }

  private async folderOf(hash: string, options?: FileSystemGetDirectoryOptions): Promise<FileSystemDirectoryHandle> {
    const first = await (await this.folders).files.getDirectoryHandle(hash.slice(0, 2), options);
    return first.getDirectoryHandle(hash.slice(2, 4), options);
  }
}

/** What another tab still writes is locked, and goes at the next start. */
async function removeAll(folder: FileSystemDirectoryHandle): Promise<void> {
  for await (const name of folder.keys()) await folder.removeEntry(name).catch(() => {});
}

function isNotFound(error: unknown): boolean {
  return error instanceof DOMException && error.name === 'NotFoundError';
}
