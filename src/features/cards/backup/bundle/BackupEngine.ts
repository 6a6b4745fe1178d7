import type { OnRestoredPart } from '#features/cards/core';
import type { Time } from '#platform';

/** How the names of backup files begin: those the user made, daily ones, and those in the export folder. */
export type BackupPrefix = 'corvelin_backup' | 'corvelin_autobackup' | 'corvelin_autoexport';

/** `merge` adds new cards and updates those that are here; `overwrite` puts the backup in place of everything. */
export type CardsBackupImportMode = 'merge' | 'overwrite';

export interface BackupCounts {
  readonly cardCount: number;
  readonly itemCount: number;
  readonly templateCount: number;
}

export interface CardsBackupBundle extends BackupCounts {
  readonly fileName: string;
  /** Lies on the device, not in memory. */
  readonly file: File;
}

export interface CardsBackupPreview extends BackupCounts {
  /** With files and settings; otherwise the older plain form, which has cards and templates alone. */
  readonly isBundle: boolean;
  /** The latest first, at most six. */
  readonly cards: readonly CardsBackupCardSummary[];
}

export interface CardsBackupCardSummary {
  readonly title: string;
  /** The beginning of its first item, for a card without a title. */
  readonly text: string;
  readonly itemCount: number;
  readonly openTodoCount: number;
  readonly mediaCount: number;
  readonly lastActivity: Time;
  readonly hasReminder: boolean;
}

/** Photos and other files that the restored notes lack. */
export interface LackingFiles {
  /** In the backup, but damaged. */
  readonly damagedFileCount: number;
  /** Neither in the backup nor on this device. */
  readonly missingFileCount: number;
}

export interface CardsBackupImportResult extends BackupCounts, LackingFiles {}

export interface BuildOptions {
  readonly prefix?: BackupPrefix;
  /** Keeps the file, which appears in it only when complete. Without one, the next bundle replaces this one. */
  readonly folder?: FileSystemDirectoryHandle;
  /** Names photos and other files instead of holding them. */
  readonly isSnapshot?: boolean;
}

/**
 * Writes and reads backups. Whoever calls it sees to it that one task runs at a time. What it rejects with has a message
 * for the user.
 */
export interface BackupEngine {
  /** Reads the finished file again before it says that the cards are in it. */
  buildBundle(options?: BuildOptions): Promise<CardsBackupBundle>;
  readPreview(file: Blob): Promise<CardsBackupPreview>;
  /**
   * Restores all of the cards or changes nothing. Synchronisation is off afterwards. A bundle that overwrites brings its
   * settings: the page shows all of them only once it was loaded again. Merging gives how much was not here yet.
   */
  restore(file: Blob, mode: CardsBackupImportMode, onPart: OnRestoredPart): Promise<CardsBackupImportResult>;
  /** All cards, templates and files of this device, but for those in snapshots. Synchronisation is off afterwards. */
  eraseAll(): Promise<void>;
  /** Those of these files that nothing names any more. */
  removeFiles(hashes: readonly string[]): Promise<void>;
  /** Also those that only snapshots name. */
  letGoOfFiles(hashes: readonly string[]): Promise<void>;
}
