import { serveCalls } from '../calls/serveCalls';
import type { StoredFile } from './FileStore';
import { openStoredPath } from './storedPath';
import { writeStream } from './writeStream';

export interface FileWriting {
  readonly files: { readonly write: typeof write };
}

/** Only one at a time can have a file open, so others wait for it. */
function write(path: readonly string[], name: string, content: Blob): Promise<StoredFile> {
  return navigator.locks.request(['file', ...path, name].join('/'), async () => {
    const file = await (await openStoredPath(path)).getFileHandle(name, { create: true });
    return writeStream(file, content.stream());
  });
}

serveCalls<FileWriting>(self, { files: { write } });
