import type { ReadonlySignal } from '@preact/signals';
import type { Clock, PickFile, SaveFile, Share } from '#platform';
import type { Navigator } from '#ui_kit';
import type { BackupController } from '../runs/BackupController';
import type { RestoredBackup } from './showRestored';

/** What the sheets about backups need. */
export interface BackupViewServices {
  readonly backups: BackupController;
  readonly navigator: Navigator;
  readonly clock: Clock;
  readonly pickFile: PickFile;
  readonly saveFile: SaveFile;
  readonly share: Share;
  /** Of notes, entries and templates; they are in no backup. */
  readonly unreadableCount: ReadonlySignal<number>;
  readonly sync: { readonly isConfigured: boolean; readonly loginHost: string | null };
  readonly calendar: {
    readonly loginHost: string | null;
    /** Reminders may go without their events. */
    leaveEvents(): void;
  };
  /** Loads the app again, which then shows what was restored. */
  readonly restart: (restored: RestoredBackup) => void;
}
