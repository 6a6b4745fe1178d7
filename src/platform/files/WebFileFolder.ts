import type { FileFolder } from './FileFolder';

export class WebFileFolder implements FileFolder {
  constructor(private readonly folder: FileSystemDirectoryHandle) {}

  async list(): Promise<readonly string[]> {
    const names: string[] = [];
    for await (const entry of this.folder.values()) if (entry.kind === 'file') names.push(entry.name);
    return names;
  }

  async read(name: string): Promise<File> {
    return (await this.folder.getFileHandle(name)).getFile();
  }

  async write(name: string, content: Blob): Promise<void> {
    const file = await this.folder.getFileHandle(name, { create: true });
    try {
      await content.stream().pipeTo(await file.createWritable());
    } catch (error) {
      const isEmpty = (await file.getFile()).size === 0;
      if (isEmpty) await this.remove(name).catch(() => {}); // It was made here.
      throw error;
    }
  }

  async remove(name: string): Promise<void> {
    await this.folder.removeEntry(name);
  }
}
