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
export { BackupStore } from './BackupStore';
export { type BackupServices, CardsBackupService } from './CardsBackupService';
export { removeTemporaryFolder } from './temporaryFolder';
