import type { FontFiles } from './FontFiles';
import type { DownloadProgress } from './fetchFontFile';
import { writeFile } from './writeFile';

/** Font files in a folder of the browser's own file system. */
export class WebFontFiles implements FontFiles {
  /** The folder of the app's own server with fonts to fetch; null when it has none. */
  constructor(private readonly source: string | null) {}

  get canFetch(): boolean {
    return this.source !== null;
  }

  async fetch(name: string, onProgress: DownloadProgress): Promise<void> {
    const { fetchFontFile } = await import('./fetchFontFile');
    await fetchFontFile(await this.folder(), name, `${this.source}${name}`, onProgress);
  }

  async add(name: string, content: Blob): Promise<void> {
    await writeFile(await this.folder(), name, content);
  }

  async use(name: string, family: string): Promise<number | null> {
    const file = await this.find(name);
    if (!file) return null;
    const isUsable = [...document.fonts].some((font) => font.family === family);
    if (!isUsable) document.fonts.add(await new FontFace(family, await file.arrayBuffer(), weightsOf(name)).load());
    return file.size;
  }

  async remove(name: string): Promise<void> {
    if (await this.find(name)) await (await this.folder()).removeEntry(name);
  }

  private async find(name: string): Promise<File | null> {
    try {
      return await (await (await this.folder()).getFileHandle(name)).getFile();
    } catch (error) {
      if (error instanceof DOMException && error.name === 'NotFoundError') return null;
      throw error;
    }
  }

  private async folder(): Promise<FileSystemDirectoryHandle> {
    return (await navigator.storage.getDirectory()).getDirectoryHandle('fonts', { create: true });
  }
}

/** A variable font has all weights in its one file. */
function weightsOf(name: string): FontFaceDescriptors {
  return /VF\.\w+$|variable/i.test(name) ? { weight: '100 900' } : {};
}
