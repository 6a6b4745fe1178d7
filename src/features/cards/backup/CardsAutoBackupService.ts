import { freeSpace, wasDeviceFull } from '#platform';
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

  /** After something was deleted for ever: on a nearly full device, its files would stay for days. */
  async letGoOfDeleted(): Promise<void> {
    if (!wasDeviceFull() && (await freeSpace()) >= roomForNotes) return;
    await this.run(); // Whatever the newest one names stays.
    await this.makeRoom();
  }

  /**
   * The notes need room as well, so the oldest snapshots leave before the device is full: first those with photos that
   * neither the notes nor the newest one have any more.
   */
  protected override async makeRoom(): Promise<void> {
    const folder = await this.openFolder();
    const names = await this.listNames(folder);
    const [newest, ...others] = names;
    if (!newest) return;
    const wanted = 2 * (await folder.read(newest)).size;
    let free = Math.min(await freeSpace(), wasDeviceFull() ? wanted : Number.POSITIVE_INFINITY);
    for (const name of others.toReversed()) {
      if (free >= wanted + roomForNotes) return;
      if (free >= wanted && (await folder.sizeOfOwnFiles(name, [newest])) === 0) continue; // Little would be won by it.
      free += (await folder.sizeOfOwnFiles(name, names)) + (await folder.read(name)).size;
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
