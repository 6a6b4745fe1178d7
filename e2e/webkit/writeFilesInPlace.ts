interface InPlaceOptions {
  readonly at?: number;
}

/**
 * Runs in front of every script of the app. iPhones let workers write files in place, and this port of WebKit does not: here
 * they lie in memory and are written back soon. Nobody hears from the worker before all it wrote is stored.
 */
export function writeFilesInPlace(): void {
  if ('document' in globalThis || 'isWritingInPlace' in globalThis) return; // A worker's later scripts come with it, too.
  Object.assign(globalThis, { isWritingInPlace: true });
  const { createWritable, getFile } = FileSystemFileHandle.prototype;
  const open = new Set<string>();
  const changed = new Set<() => Promise<void>>();
  let last: Promise<unknown> = Promise.resolve();
  let waiting = 0;
  const queue = (work: () => unknown) => {
    waiting++;
    last = last
      .then(work)
      .catch(console.error)
      .finally(() => waiting--);
  };
  const store = () => {
    if (changed.size > 0) queue(() => Promise.allSettled([...changed].map((write) => write()))); // Some files have gone.
    return last;
  };

  for (const port of [globalThis, MessagePort.prototype]) {
    const { postMessage } = port;
    port.postMessage = function (this: unknown, ...message: unknown[]) {
      const send = () => Reflect.apply(postMessage, this ?? globalThis, message);
      void store();
      if (waiting > 0) queue(send);
      else send();
    };
  }

  async function createSyncAccessHandle(this: FileSystemFileHandle) {
    if (open.has(this.name)) throw new DOMException('The file is in use', 'NoModificationAllowedError');
    open.add(this.name);
    let bytes = new Uint8Array(await (await this.getFile()).arrayBuffer());
    let size = bytes.length;
    let place = 0;
    const resize = (wanted: number) => {
      if (wanted > bytes.length) {
        const larger = new Uint8Array(2 * wanted);
        larger.set(bytes);
        bytes = larger;
      }
      bytes.fill(0, Math.min(wanted, size), size);
      size = wanted;
    };
    const write = async () => {
      changed.delete(write);
      const target = await createWritable.call(this);
      await target.write(bytes.slice(0, size));
      await target.close();
    };
    const change = () => {
      if (changed.size === 0) setTimeout(store, 100);
      changed.add(write);
    };
    const bytesOf = (view: ArrayBuffer | ArrayBufferView) =>
      ArrayBuffer.isView(view) ? new Uint8Array(view.buffer, view.byteOffset, view.byteLength) : new Uint8Array(view);
    return {
      read(into: ArrayBuffer | ArrayBufferView, { at = place }: InPlaceOptions = {}) {
        const piece = bytes.subarray(at, Math.min(size, at + into.byteLength));
        bytesOf(into).set(piece);
        place = at + piece.length;
        return piece.length;
      },
      write(from: ArrayBuffer | ArrayBufferView, { at = place }: InPlaceOptions = {}) {
        place = at + from.byteLength;
        if (place > size) resize(place);
        bytes.set(bytesOf(from), at);
        change();
        return from.byteLength;
      },
      truncate(wanted: number) {
        resize(wanted);
        change();
      },
      getSize: () => size,
      flush() {},
      close: () => open.delete(this.name),
    };
  }
  Object.assign(FileSystemFileHandle.prototype, {
    createSyncAccessHandle,
    async getFile(this: FileSystemFileHandle) {
      await store();
      return getFile.call(this);
    },
  });
}
