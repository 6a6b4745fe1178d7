import { createSHA256 } from 'hash-wasm';
import type { StoredFile } from './FileStore';

export async function hashWhileReading(
  content: ReadableStream<Uint8Array>,
  onPiece: (piece: Uint8Array) => void | Promise<void>,
): Promise<StoredFile> {
  const digest = await createSHA256();
  const reader = content.getReader();
  let size = 0;
  for (let next = await reader.read(); !next.done; next = await reader.read()) {
    digest.update(next.value);
    size += next.value.length;
    await onPiece(next.value);
  }
  return { hash: digest.digest(), size };
}
