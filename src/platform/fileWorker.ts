import type { StoredFile } from './FileStore';
import { hashWhileReading } from './hashWhileReading';
import { serveCalls } from './serveCalls';

/** Only workers have it, and the type library knows it only there. */
interface WritableFile extends FileSystemFileHandle {
  createSyncAccessHandle(): Promise<{
    write(piece: Uint8Array, options: { readonly at: number }): number;
    close(): void;
  }>;
}

export interface FileWriting {
  readonly files: { readonly write: typeof write };
}

/** Writes piece by piece, so a long video never lies in memory as a whole. */
async function write(file: FileSystemFileHandle, content: Blob): Promise<StoredFile> {
  const target = await (file as WritableFile).createSyncAccessHandle();
  try {
    let size = 0;
    return await hashWhileReading(content.stream(), (piece) => {
      const written = target.write(piece, { at: size });
      if (written !== piece.length) throw new DOMException('The device is full', 'QuotaExceededError');
      size += written;
    });
  } finally {
    target.close();
  }
}

serveCalls<FileWriting>(self, { files: { write } });
