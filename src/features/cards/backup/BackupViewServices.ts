import type { Clock, PickFile, SaveFile, Share } from '#platform';
import type { Navigator } from '#ui_kit';
import type { BackupController } from './BackupController';
import type { RestoredBackup } from './showRestored';

/** What the sheets about backups need. */
export interface BackupViewServices {
  readonly backups: BackupController;
  readonly navigator: Navigator;
  readonly clock: Clock;
  readonly pickFile: PickFile;
  readonly saveFile: SaveFile;
  readonly share: Share;
  readonly sync: { readonly isConfigured: boolean };
  /** Loads the app again, which then shows what was restored. */
  readonly restart: (restored: RestoredBackup) => void;
}
