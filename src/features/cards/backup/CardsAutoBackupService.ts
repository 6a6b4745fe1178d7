import { freeSpace } from '#platform';
import { backupPrefixes } from './backupNames';
import { type ScheduledBackupServices, ScheduledBackups } from './ScheduledBackups';
import { Snapshots } from './Snapshots';
import { openSnapshotFolder } from './snapshotFolder';

/** In bytes. */
const roomForNotes = 100 * 2 ** 20;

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

  async openFolder(): Promise<Snapshots> {
    return new Snapshots(await this.openHandle(), this.services.engine);
  }

  /**
   * The notes need room as well, so the oldest snapshots leave before the device is full: first those that alone keep
   * photos in the app.
   */
  protected override async makeRoom(): Promise<void> {
    const folder = await this.openFolder();
    const names = await this.listNames(folder);
    const [newest, ...others] = names;
    if (!newest) return;
    const wanted = 2 * (await folder.read(newest)).size;
    let free = await freeSpace();
    for (const name of others.toReversed()) {
      if (free >= wanted + roomForNotes) return;
      const ownFiles = await folder.sizeOfOwnFiles(name, names);
      if (free >= wanted && ownFiles === 0) continue; // Little would be won by it.
      free += ownFiles + (await folder.read(name)).size;
      await folder.remove(name);
    }
  }

  protected async write() {
    const folder = await this.openHandle();
    return this.services.engine.buildBundle({ prefix: 'corvelin_autobackup', folder, isSnapshot: true });
  }

  private async openHandle(): Promise<FileSystemDirectoryHandle> {
    return openSnapshotFolder(await this.openRoot());
  }
}
