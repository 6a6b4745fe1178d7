import backupIcon from 'icon:ic:outline-backup';
import exportIcon from 'icon:ic:outline-file-upload';
import { allTexts } from '#l10n/later';
import { SettingsRow } from '#ui_kit';
import type { BackupViewServices } from './BackupViewServices';
import { autoBackupSummary, autoExportSummary } from './backupSummaries';
import { openAutoBackupSheet, openBackupSheet } from './openBackupSheets';

/** The rows of the settings page that lead to backups; they say when one failed. */
export function BackupRows({ services }: { readonly services: BackupViewServices }) {
  const t = allTexts.value;
  return (
    <>
      <SettingsRow
        icon={backupIcon}
        title={t.localSnapshots}
        subtitle={autoBackupSummary(services.backups)}
        onPress={() => void openAutoBackupSheet(services)}
      />
      <SettingsRow
        icon={exportIcon}
        title={t.backupAndExport}
        subtitle={autoExportSummary(services.backups)}
        onPress={() => void openBackupSheet(services)}
      />
    </>
  );
}
