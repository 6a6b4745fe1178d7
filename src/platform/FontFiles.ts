/** The fonts that the user brought, by plain file names. */
export interface FontFiles {
  add(name: string, content: Blob): Promise<void>;
  /** Makes the font usable in style sheets under this name. Null without the file, else its size in bytes. Fails when it is no font. */
  use(name: string, family: string): Promise<number | null>;
  remove(name: string): Promise<void>;
}
