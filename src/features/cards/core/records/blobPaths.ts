/** Where attachment files lie, below the app's own folder. */
const blobFolder = 'cards/blobs/sha256';

/** The 64 lower-case digits that name a stored file, or null. */
export function normalizeBlobHash(value: unknown): string | null {
  const hash = String(value ?? '')
    .trim()
    .toLowerCase();
  return /^[0-9a-f]{64}$/.test(hash) ? hash : null;
}

export function cardsBlobRelativePath(value: unknown): string | null {
  const hash = normalizeBlobHash(value);
  return hash && `${blobFolder}/${hash.slice(0, 2)}/${hash.slice(2, 4)}/${hash}`;
}

/** The hash that a stored path ends in, or null. */
export function blobHashFromImagePath(path: string | null): string | null {
  const segments = (path ?? '').trim().split('/').filter(Boolean);
  return normalizeBlobHash(segments.at(-1));
}
