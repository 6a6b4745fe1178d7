export { BackupController } from './BackupController';
export type {
  BackupCounts,
  BackupEngine,
  BackupPrefix,
  BuildOptions,
  CardsBackupBundle,
  CardsBackupCardSummary,
  CardsBackupImportMode,
  CardsBackupImportResult,
  CardsBackupPreview,
} from './BackupEngine';
export { BackupRows } from './BackupRows';
export { BackupStore } from './BackupStore';
export type { BackupViewServices } from './BackupViewServices';
export { type BackupServices, CardsBackupService } from './CardsBackupService';
export { removeLeftovers } from './removeLeftovers';
export { runDueBackups } from './runDueBackups';
