import folderIcon from 'icon:ic:outline-folder';
import retention from 'icon:ic:outline-layers';
import frequency from 'icon:ic:outline-schedule';
import { allTexts } from '#l10n/later';
import { errorText } from '#platform';
import { GroupedCard, SettingsRow, Sheet, showTransientMessage } from '#ui_kit';
import { ScheduledBackups } from '../runs/ScheduledBackups';
import type { BackupViewServices } from './BackupViewServices';
import { chooseExportFolder } from './chooseExportFolder';
import { pickNumber } from './pickNumber';

interface ScheduleSettingsSheetProps {
  readonly services: BackupViewServices;
  readonly kind: 'autoBackup' | 'autoExport';
  readonly onClose: () => void;
}

/** How often backups are made, how many are kept and, outside the app, where. */
export function ScheduleSettingsSheet({ services, kind, onClose }: ScheduleSettingsSheetProps) {
  const t = allTexts.value;
  const { backups, navigator } = services;
  const schedule = backups[kind];
  const isExport = kind === 'autoExport';
  const { most } = ScheduledBackups;

  const pickInterval = async () => {
    const hours = await pickNumber(navigator, {
      title: isExport ? t.exportFrequency : t.snapshotFrequency,
      description: isExport ? t.autoExportFrequencyHint : t.snapshotFrequencyHint,
      current: schedule.intervalHours,
      most: most.intervalHours,
      format: t.everyHoursShort,
    });
    if (hours) schedule.setIntervalHours(hours);
  };

  const pickRetention = async () => {
    const count = await pickNumber(navigator, {
      title: t.retentionCount,
      description: isExport ? t.autoExportRetentionHint : t.snapshotRetentionHint,
      current: schedule.retentionLimit,
      most: most.retentionLimit,
      format: t.keepCount,
    });
    if (!count) return;
    await schedule
      .setRetentionLimit(count)
      .catch((error) => showTransientMessage(t.retentionCountSetFailed(errorText(error))));
  };

  return (
    <Sheet title={isExport ? t.exportSettings : t.snapshotSettings} onClose={onClose}>
      <GroupedCard>
        {isExport && (
          <SettingsRow
            icon={folderIcon}
            title={t.exportDirectory}
            subtitle={backups.autoExport.folderPath ?? t.notSet}
            isEnabled={!backups.isRunning}
            onPress={() => void chooseExportFolder(backups.autoExport)}
          />
        )}
        <SettingsRow
          icon={frequency}
          title={isExport ? t.exportFrequency : t.snapshotFrequency}
          subtitle={t.everyHoursShort(schedule.intervalHours)}
          isEnabled={!backups.isRunning}
          onPress={() => void pickInterval()}
        />
        <SettingsRow
          icon={retention}
          title={t.retentionCount}
          subtitle={t.keepCount(schedule.retentionLimit)}
          isEnabled={!backups.isRunning}
          onPress={() => void pickRetention()}
        />
      </GroupedCard>
    </Sheet>
  );
}
