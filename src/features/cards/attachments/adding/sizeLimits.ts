export type ImportedKind = 'image' | 'video' | 'voice' | 'file';

const mebibyte = 1024 * 1024;

/** How large a file may be that is taken in, in bytes. */
export const sizeLimits: Readonly<Record<ImportedKind, number>> = {
  image: Number.POSITIVE_INFINITY, // What a picture costs is decided by its pixels.
  video: 50 * mebibyte,
  voice: 20 * mebibyte,
  file: 50 * mebibyte,
};
