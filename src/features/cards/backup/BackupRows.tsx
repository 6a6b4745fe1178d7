import backupIcon from 'icon:ic:outline-backup';
import exportIcon from 'icon:ic:outline-file-upload';
import { allTexts } from '#l10n/later';
import { SettingsRow } from '#ui_kit';
import { openAutoBackupSheet } from './AutoBackupSheet';
import { openBackupSheet } from './BackupSheet';
import type { BackupViewServices } from './BackupViewServices';
import { autoBackupSummary, autoExportSummary } from './backupSummaries';

/** The rows of the settings page that lead to backups; they say when one failed. */
export function BackupRows({ services }: { readonly services: BackupViewServices }) {
  const t = allTexts.value;
  return (
    <>
      <SettingsRow
        icon={backupIcon}
        title={t.localSnapshots}
        subtitle={autoBackupSummary(services.backups)}
        onPress={() => openAutoBackupSheet(services)}
      />
      <SettingsRow
        icon={exportIcon}
        title={t.backupAndExport}
        subtitle={autoExportSummary(services.backups)}
        onPress={() => openBackupSheet(services)}
      />
    </>
  );
}
