/** Files by name in one folder. */
export interface FileFolder {
  list(): Promise<readonly string[]>;
  /** Rejects when it is not there. */
  read(name: string): Promise<File>;
  /** A file of the same name is replaced, and only once the new content is complete. */
  write(name: string, content: Blob): Promise<void>;
  remove(name: string): Promise<void>;
}
