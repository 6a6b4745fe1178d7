import { createSHA256 } from 'hash-wasm';
import type { StoredFile } from './FileStore';
import { writeInPlace } from './writeInPlace';

/** Writes piece by piece, so a long video never lies in memory as a whole. */
export async function writeStream(
  file: FileSystemFileHandle,
  content: ReadableStream<Uint8Array>,
): Promise<StoredFile> {
  const digest = await createSHA256();
  let size = 0;
  await writeInPlace(file, async (target) => {
    const reader = content.getReader();
    for (let next = await reader.read(); !next.done; next = await reader.read()) {
      digest.update(next.value);
      size += target.write(next.value, { at: size });
    }
  });
  return { hash: digest.digest(), size };
}
