import { WebFileFolder } from '#platform';
import type { BackupEngine } from './BackupEngine';
import { fileListName, readFileList } from './snapshotFiles';

/** The snapshots with the files that they keep in the app. */
export class Snapshots extends WebFileFolder {
  constructor(
    folder: FileSystemDirectoryHandle,
    private readonly engine: Pick<BackupEngine, 'removeFiles' | 'sizeOfUnnamed'>,
  ) {
    super(folder);
  }

  /** What nothing else names goes with it. */
  override async remove(name: string): Promise<void> {
    const hashes = await readFileList(this, name);
    await super.remove(name);
    await super.remove(fileListName(name)).catch(() => {}); // Those of earlier versions have none.
    await this.engine.removeFiles(hashes);
  }

  /** How many bytes of files would leave the device with this snapshot if there were only these beside it. */
  async sizeOfOwnFiles(name: string, others: readonly string[]): Promise<number> {
    const own = await readFileList(this, name);
    const lists = await Promise.all(others.filter((other) => other !== name).map((other) => readFileList(this, other)));
    const elsewhere = new Set(lists.flat());
    return this.engine.sizeOfUnnamed(own.filter((hash) => !elsewhere.has(hash)));
  }
}
