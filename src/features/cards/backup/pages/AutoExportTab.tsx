import problem from 'icon:ic:outline-error-outline';
import folderCopy from 'icon:ic:outline-folder-copy';
import info from 'icon:ic:outline-info';
import exchange from 'icon:ic:outline-sync-alt';
import upload from 'icon:ic:outline-upload-file';
import tune from 'icon:ic:round-tune';
import { allTexts } from '#l10n/later';
import { errorText } from '#platform';
import {
  ActivityIndicator,
  GroupedCard,
  SettingsBanner,
  SettingsRow,
  SettingsToggleRow,
  showTransientMessage,
} from '#ui_kit';
import type { BackupViewServices } from './BackupViewServices';
import { scheduleSummary } from './backupSummaries';
import { chooseExportFolder } from './chooseExportFolder';
import { openBackupFiles } from './restoreFlows';
import { ScheduleSettingsSheet } from './ScheduleSettingsSheet';
import { showExportDetails } from './showExportDetails';
import { withUnreadable } from './withUnreadable';

/** Backups that go into a folder of the user's by themselves. */
export function AutoExportTab({ services }: { readonly services: BackupViewServices }) {
  const t = allTexts.value;
  const { backups, navigator } = services;
  const { autoExport } = backups;
  const { folderPath, lastError, fileCount } = autoExport;
  const isEnabled = !backups.isRunning;

  const setOn = async (isOn: boolean) => {
    if (isOn && !folderPath && !(await chooseExportFolder(autoExport))) return;
    autoExport.setOn(isOn);
  };
  const exportNow = async () => {
    try {
      const { cardCount, itemCount } = await backups.exportNow();
      showTransientMessage(withUnreadable(t.backupExported(cardCount, itemCount), services));
    } catch (error) {
      const isShownAbove = autoExport.lastError === errorText(error);
      if (!isShownAbove) showTransientMessage(t.exportToDirectoryFailed(errorText(error)));
    }
  };
  const openSettings = () =>
    void navigator.push(
      (page) => <ScheduleSettingsSheet services={services} kind="autoExport" onClose={() => page.close()} />,
      'sheet',
    );

  return (
    <>
      {lastError && <SettingsBanner icon={problem} text={t.exportFailed(lastError)} isError />}
      <GroupedCard>
        <SettingsToggleRow
          icon={exchange}
          title={t.exportAuto}
          isOn={autoExport.isOn}
          isEnabled={isEnabled}
          onChange={(isOn) => void setOn(isOn)}
        />
        <SettingsRow
          icon={tune}
          title={t.exportSettings}
          subtitle={[folderPath, scheduleSummary(autoExport)].filter(Boolean).join(' · ')}
          isEnabled={isEnabled}
          onPress={openSettings}
        />
      </GroupedCard>
      <GroupedCard>
        <SettingsRow icon={info} title={t.exportDetails} onPress={() => showExportDetails(services)} />
        <SettingsRow
          icon={folderCopy}
          title={t.backupFiles}
          subtitle={fileCount.value > 0 ? t.keptCopiesCount(fileCount.value) : undefined}
          isEnabled={isEnabled && folderPath !== null}
          onPress={() => openBackupFiles(services)}
        />
        <SettingsRow
          icon={upload}
          title={t.exportNow}
          trailing={backups.isDoing('export') && <ActivityIndicator />}
          hasChevron={false}
          isEnabled={isEnabled && folderPath !== null}
          onPress={() => void exportNow()}
        />
      </GroupedCard>
    </>
  );
}
