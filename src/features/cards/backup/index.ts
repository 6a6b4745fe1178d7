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
