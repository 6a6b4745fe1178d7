import backupIcon from 'icon:ic:outline-backup';
import problem from 'icon:ic:outline-error-outline';
import schedule from 'icon:ic:outline-schedule';
import upload from 'icon:ic:outline-upload-file';
import restore from 'icon:ic:round-restore';
import { useEffect } from 'preact/hooks';
import { relativeTimeLabel } from '#l10n';
import { allTexts } from '#l10n/later';
import { errorText } from '#platform';
import {
  ActivityIndicator,
  GroupedCard,
  HelpSheet,
  SettingsBanner,
  SettingsRow,
  SettingsToggleRow,
  SettingsValueTable,
  showTransientMessage,
} from '#ui_kit';
import type { BackupViewServices } from './BackupViewServices';
import { scheduleSummary } from './backupSummaries';
import { openSnapshots } from './restoreFlows';
import { ScheduleSettingsSheet } from './ScheduleSettingsSheet';
import { withUnreadable } from './withUnreadable';

interface AutoBackupSheetProps {
  readonly services: BackupViewServices;
  readonly onClose: () => void;
}

/** Snapshots that the app makes by itself and keeps on this device. */
export function AutoBackupSheet({ services, onClose }: AutoBackupSheetProps) {
  const t = allTexts.value;
  const { backups, navigator, clock } = services;
  const { autoBackup } = backups;
  const { lastRunAt, lastError, isOn } = autoBackup;
  const isEnabled = !backups.isRunning;
  useEffect(() => void autoBackup.countFiles(), [autoBackup]);

  const backUpNow = async () => {
    try {
      const { cardCount, itemCount } = await backups.backUpNow();
      showTransientMessage(withUnreadable(t.localSnapshotCreated(cardCount, itemCount), services));
    } catch (error) {
      const isShownAbove = autoBackup.lastError === errorText(error);
      if (!isShownAbove) showTransientMessage(t.localSnapshotCreateFailed(errorText(error)));
    }
  };
  const openSettings = () =>
    void navigator.push(
      (page) => <ScheduleSettingsSheet services={services} kind="autoBackup" onClose={() => page.close()} />,
      'sheet',
    );

  return (
    <HelpSheet title={t.localSnapshots} help={t.backupSnapshotsHelp} onClose={onClose}>
      {lastError && <SettingsBanner icon={problem} text={t.localSnapshotCreateFailed(lastError)} isError />}
      <SettingsValueTable
        rows={[
          [t.status, isOn ? t.on : t.off],
          [t.backupLastSnapshot, lastRunAt ? relativeTimeLabel(lastRunAt, clock.now()) : t.noSnapshotYet],
        ]}
      />
      <GroupedCard>
        <SettingsToggleRow
          icon={backupIcon}
          title={t.localSnapshots}
          isOn={isOn}
          isEnabled={isEnabled}
          onChange={(isNowOn) => autoBackup.setOn(isNowOn)}
        />
        <SettingsRow
          icon={schedule}
          title={t.snapshotSettings}
          subtitle={scheduleSummary(autoBackup)}
          isEnabled={isEnabled}
          onPress={openSettings}
        />
      </GroupedCard>
      <GroupedCard>
        <SettingsRow
          icon={restore}
          title={t.backupRestoreSnapshots}
          subtitle={t.keptCopiesCount(autoBackup.fileCount.value)}
          isEnabled={isEnabled}
          onPress={() => openSnapshots(services)}
        />
        <SettingsRow
          icon={upload}
          title={t.backupCreateSnapshotNow}
          trailing={backups.isDoing('snapshot') && <ActivityIndicator />}
          hasChevron={false}
          isEnabled={isEnabled}
          onPress={() => void backUpNow()}
        />
      </GroupedCard>
    </HelpSheet>
  );
}
