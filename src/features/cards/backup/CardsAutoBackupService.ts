import { type FileFolder, freeSpace, WebFileFolder } from '#platform';
import { backupPrefixes } from './backupNames';
import { type ScheduledBackupServices, ScheduledBackups } from './ScheduledBackups';
import { openSnapshotFolder } from './snapshotFolder';

/** Snapshots in the app's own storage: they help after a mistake, not after the loss of the device. */
export class CardsAutoBackupService extends ScheduledBackups {
  constructor(
    services: ScheduledBackupServices,
    private readonly openRoot: () => Promise<FileSystemDirectoryHandle>,
  ) {
    super(services, {
      keys: 'cards.auto_backup',
      lastRun: 'backup',
      prefixes: backupPrefixes.snapshot,
      isUsuallyOn: true,
    });
  }

  async openFolder(): Promise<FileFolder> {
    return new WebFileFolder(await this.openHandle());
  }

  /** The notes need room as well, so the oldest snapshots leave before the device is full. */
  protected override async makeRoom(folder: FileFolder): Promise<void> {
    const [newest, ...others] = await this.listNames(folder);
    if (!newest) return;
    const wanted = 2 * (await folder.read(newest)).size;
    let free = await freeSpace();
    for (const name of others.toReversed()) {
      if (free >= wanted) return;
      free += (await folder.read(name)).size;
      await folder.remove(name);
    }
  }

  protected async write() {
    const folder = await this.openHandle();
    return this.services.engine.buildBundle({ prefix: 'corvelin_autobackup', folder });
  }

  private async openHandle(): Promise<FileSystemDirectoryHandle> {
    return openSnapshotFolder(await this.openRoot());
  }
}
