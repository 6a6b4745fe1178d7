import type { DownloadProgress } from './fetchFontFile';

/** The fonts on this device, by plain file names. */
export interface FontFiles {
  /** Whether this build has a place to fetch fonts from. */
  readonly canFetch: boolean;
  /** Goes on where an earlier try broke off. */
  fetch(name: string, onProgress: DownloadProgress): Promise<void>;
  add(name: string, content: Blob): Promise<void>;
  /** Makes the font usable in style sheets under this name. Null without the file, else its size in bytes. Fails when it is no font. */
  use(name: string, family: string): Promise<number | null>;
  remove(name: string): Promise<void>;
}
