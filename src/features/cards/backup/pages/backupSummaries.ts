import { allTexts } from '#l10n/later';
import type { BackupController } from '../runs/BackupController';
import type { ScheduledBackups } from '../runs/ScheduledBackups';

/** How the snapshots of this device stand, in one line. */
export function autoBackupSummary(backups: BackupController): string {
  const t = allTexts.value;
  const { autoBackup } = backups;
  if (backups.isDoing('snapshot')) return t.inProgress;
  if (!autoBackup.isOn) return t.off;
  return autoBackup.lastError
    ? t.localSnapshotCreateFailed(autoBackup.lastError)
    : t.everyHoursShort(autoBackup.intervalHours);
}

/** How the copies outside the app stand, in one line. */
export function autoExportSummary(backups: BackupController): string {
  const t = allTexts.value;
  const { autoExport } = backups;
  if (backups.isDoing('export')) return t.inProgress;
  if (!autoExport.isAvailable) return t.backupManual;
  if (!autoExport.isOn) return autoExport.folderPath ? t.exportOffFolderKept : t.off;
  if (!autoExport.folderPath) return t.exportFolderMissing;
  return autoExport.lastError ? t.exportFailed(autoExport.lastError) : t.on;
}

export function scheduleSummary({ intervalHours, retentionLimit }: ScheduledBackups): string {
  const t = allTexts.value;
  return `${t.everyHoursShort(intervalHours)} · ${t.keepCount(retentionLimit)}`;
}
