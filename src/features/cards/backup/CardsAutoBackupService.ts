import { type FileFolder, WebFileFolder } from '#platform';
import { backupPrefixes } from './backupNames';
import { type ScheduledBackupServices, ScheduledBackups } from './ScheduledBackups';

const folderName = 'cards_auto_backups';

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

  protected async write() {
    const folder = await this.openHandle();
    return this.services.engine.buildBundle({ prefix: 'corvelin_autobackup', folder });
  }

  private async openHandle(): Promise<FileSystemDirectoryHandle> {
    return (await this.openRoot()).getDirectoryHandle(folderName, { create: true });
  }
}
