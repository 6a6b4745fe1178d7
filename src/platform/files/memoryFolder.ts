/** A folder in memory for tests, with the parts of the browser's file system that the adapters use. */
export function memoryFolder(): FileSystemDirectoryHandle {
  return new MemoryFolder('') as unknown as FileSystemDirectoryHandle;
}

class MemoryFolder {
  readonly kind = 'directory';
  readonly children = new Map<string, MemoryFolder | MemoryFile>();

  constructor(readonly name: string) {}

  async getDirectoryHandle(name: string, options?: FileSystemGetDirectoryOptions): Promise<MemoryFolder> {
    return this.child(name, options?.create ? new MemoryFolder(name) : null, MemoryFolder);
  }

  async getFileHandle(name: string, options?: FileSystemGetFileOptions): Promise<MemoryFile> {
    return this.child(name, options?.create ? new MemoryFile(name, this) : null, MemoryFile);
  }

  async removeEntry(name: string): Promise<void> {
    if (!this.children.delete(name)) throw notFound(name);
  }

  async *keys(): AsyncGenerator<string> {
    yield* [...this.children.keys()];
  }

  async *values(): AsyncGenerator<MemoryFolder | MemoryFile> {
    yield* [...this.children.values()];
  }

  private child<Kind extends MemoryFolder | MemoryFile>(
    name: string,
    created: Kind | null,
    kind: new (...values: never[]) => Kind,
  ): Kind {
    if (!name) throw new TypeError('Name is not allowed.');
    const child = this.children.get(name) ?? created;
    if (!(child instanceof kind)) throw notFound(name);
    this.children.set(name, child);
    return child;
  }
}

class MemoryFile {
  readonly kind = 'file';
  private content = new Blob();

  constructor(
    public name: string,
    private folder: MemoryFolder,
  ) {}

  async getFile(): Promise<File> {
    return new File([this.content], this.name);
  }

  /** As in browsers, the content changes only when all of it was written. */
  async createWritable(): Promise<WritableStream<Uint8Array<ArrayBuffer>>> {
    const pieces: Uint8Array<ArrayBuffer>[] = [];
    return new WritableStream({
      write: (piece) => void pieces.push(piece.slice()),
      close: () => {
        this.content = new Blob(pieces);
      },
    });
  }

  /** Workers write in place. */
  async createSyncAccessHandle() {
    let bytes = new Uint8Array(await this.content.arrayBuffer());
    const resize = (size: number) => {
      const resized = new Uint8Array(size);
      resized.set(bytes.subarray(0, size));
      bytes = resized;
    };
    return {
      write: (piece: Uint8Array, { at }: { readonly at: number }) => {
        if (at + piece.length > bytes.length) resize(at + piece.length);
        bytes.set(piece, at);
        return piece.length;
      },
      truncate: resize,
      flush: () => {},
      close: () => {
        this.content = new Blob([bytes]);
      },
    };
  }

  async move(folder: MemoryFolder, name: string): Promise<void> {
    this.folder.children.delete(this.name);
    this.folder = folder;
    this.name = name;
    folder.children.set(name, this);
  }
}

function notFound(name: string): DOMException {
  return new DOMException(`There is no ${name}`, 'NotFoundError');
}
