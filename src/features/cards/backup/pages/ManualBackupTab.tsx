import erase from 'icon:ic:outline-delete-sweep';
import importIcon from 'icon:ic:outline-file-download';
import exportIcon from 'icon:ic:outline-file-upload';
import { allTexts } from '#l10n/later';
import { ActivityIndicator, GroupedCard, SettingsRow, SettingsSection } from '#ui_kit';
import type { BackupViewServices } from './BackupViewServices';
import { eraseAllData } from './eraseAllData';
import { exportBackup } from './exportBackup';
import { importBackup } from './restoreFlows';

/** Backups by hand, and the way to empty the app. */
export function ManualBackupTab({ services }: { readonly services: BackupViewServices }) {
  const t = allTexts.value;
  const { backups } = services;
  const { isRunning } = backups;
  return (
    <>
      <GroupedCard>
        <SettingsRow
          icon={exportIcon}
          title={t.exportBackup}
          trailing={backups.isDoing('export') && <ActivityIndicator />}
          isEnabled={!isRunning}
          onPress={() => void exportBackup(services)}
        />
        <SettingsRow
          icon={importIcon}
          title={t.restoreBackup}
          trailing={backups.isDoing('restore') && <ActivityIndicator />}
          isEnabled={!isRunning}
          onPress={() => void importBackup(services)}
        />
      </GroupedCard>
      <SettingsSection title={t.localDataDangerZone}>
        <GroupedCard>
          <SettingsRow
            icon={erase}
            title={t.localDataClearAll}
            isDestructive
            trailing={backups.isDoing('erase') && <ActivityIndicator />}
            isEnabled={!isRunning}
            onPress={() => void eraseAllData(services)}
          />
        </GroupedCard>
      </SettingsSection>
    </>
  );
}
