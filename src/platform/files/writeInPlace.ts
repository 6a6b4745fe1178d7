/** An open file that is written in place. */
export interface WritableFile {
  write(bytes: Uint8Array, options: { readonly at: number }): number;
}

/** Only workers have it, and the type library does not know it. */
interface WorkerFileHandle extends FileSystemFileHandle {
  createSyncAccessHandle(): Promise<WritableFile & { truncate(size: number): void; flush(): void; close(): void }>;
}

/** Replaces the content of the file. The pieces lie on the device at once, not in memory. */
export async function writeInPlace(
  handle: FileSystemFileHandle,
  write: (file: WritableFile) => Promise<void>,
): Promise<File> {
  const file = await (handle as WorkerFileHandle).createSyncAccessHandle();
  try {
    file.truncate(0);
    await write({
      write(bytes, place) {
        const written = file.write(bytes, place);
        if (written !== bytes.length) throw new DOMException('The device is full', 'QuotaExceededError');
        return written;
      },
    });
    file.flush();
  } finally {
    file.close();
  }
  return handle.getFile();
}
