import type { Clock, PickFile, SaveFile, Share } from '#platform';
import type { Navigator } from '#ui_kit';
import type { BackupController } from './BackupController';

/** What the sheets about backups need. */
export interface BackupViewServices {
  readonly backups: BackupController;
  readonly navigator: Navigator;
  readonly clock: Clock;
  readonly pickFile: PickFile;
  readonly saveFile: SaveFile;
  readonly share: Share;
  /** Loads the app again. */
  readonly restart: () => void;
}
