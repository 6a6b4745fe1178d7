export interface StoredFile {
  readonly hash: string;
  readonly size: number;
}

/** The user's files by the SHA-256 of their content, as 64 lower-case hexadecimal digits. Equal files are kept once. */
export interface FileStore {
  /** Components that ask for a missing file are drawn anew when it comes. */
  has(hash: string): boolean;
  /** In bytes; null when the file is not here. */
  size(hash: string): number | null;
  read(hash: string): Promise<Blob | null>;
  /** The hashes of all files that are here. */
  list(): readonly string[];
  /** Those that nobody has added, read or asked for since the start. */
  listUntouched(): readonly string[];
  /** Fails with a `DataError`, and keeps nothing, when the content does not have the expected hash. */
  add(content: Blob, expectedHash?: string): Promise<StoredFile>;
  /** Leaves it where something besides the notes still needs it. */
  remove(hash: string): Promise<void>;
  /** Removes it all the same. */
  letGo(hash: string): Promise<void>;
  /** Finds out again which files are here. Run some time after the start, it mends what a crash left. */
  reconcile(): Promise<void>;
  /**
   * An address for pictures, videos and sound; null when the file is not here. Equal files share one, which works until
   * it was released as often as it was acquired.
   */
  acquireUrl(hash: string, mimeType?: string): Promise<string | null>;
  releaseUrl(url: string): void;
}
