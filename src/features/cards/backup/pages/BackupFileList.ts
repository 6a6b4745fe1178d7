import { type Signal, signal } from '@preact/signals';
import type { FileFolder } from '#platform';
import type { CardsBackupPreview } from '../bundle/BackupEngine';
import { BackupFile } from '../bundle/BackupFile';
import { backupErrorText } from './backupErrorText';

export interface ListedBackup extends BackupFile {
  /** What is in it, or what keeps it from being read; null until that is known. */
  readonly content: Signal<CardsBackupPreview | { readonly error: string } | null>;
}

interface BackupFileListOptions {
  readonly openFolder: () => Promise<FileFolder>;
  readonly prefixes: readonly string[];
  readonly readPreview: (file: Blob) => Promise<CardsBackupPreview>;
}

/** To look into a large file takes seconds. */
const knownPreviews = new Map<string, CardsBackupPreview>();

/** The backup files of a folder. They are there at once; what is in them is read one after the other. */
export class BackupFileList {
  /** The newest first; null until the folder was read. */
  readonly files = signal<readonly ListedBackup[] | null>(null);
  readonly error = signal<unknown>(null);
  private isClosed = false;

  constructor(private readonly options: BackupFileListOptions) {}

  async load(): Promise<void> {
    const { openFolder, prefixes } = this.options;
    try {
      const found = await BackupFile.list(await openFolder(), prefixes);
      const files = found.map((file): ListedBackup => ({ ...file, content: signal(null) }));
      this.files.value = files;
      for (const file of files) if (!this.isClosed) await this.look(file);
    } catch (error) {
      this.error.value = error;
    }
  }

  async read(name: string): Promise<File> {
    return (await this.options.openFolder()).read(name);
  }

  async delete(name: string): Promise<void> {
    await (await this.options.openFolder()).remove(name);
    this.files.value = this.files.value?.filter((file) => file.name !== name) ?? null;
  }

  close(): void {
    this.isClosed = true;
  }

  private async look({ name, content }: ListedBackup): Promise<void> {
    try {
      const file = await this.read(name);
      const key = `${name} ${file.size} ${file.lastModified}`;
      const preview = knownPreviews.get(key) ?? (await this.options.readPreview(file));
      knownPreviews.set(key, preview);
      content.value = preview;
    } catch (error) {
      content.value = { error: backupErrorText(error) };
    }
  }
}
