import './BackupSheet.css';
import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { relativeTimeLabel } from '#l10n';
import { allTexts } from '#l10n/later';
import { HelpSheet, SegmentedTabs, SettingsValueTable } from '#ui_kit';
import { AutoExportTab } from './AutoExportTab';
import type { BackupViewServices } from './BackupViewServices';
import { ManualBackupTab } from './ManualBackupTab';

type Tab = 'autoExport' | 'manual';

interface BackupSheetProps {
  readonly services: BackupViewServices;
  readonly onClose: () => void;
}

/** Copies of everything outside the app: by themselves into a folder, or by hand. */
export function BackupSheet({ services, onClose }: BackupSheetProps) {
  const t = allTexts.value;
  const { autoExport } = services.backups;
  const tab = useSignal<Tab>('autoExport');
  useEffect(() => void autoExport.countFiles(), [autoExport]);
  const { isAvailable } = autoExport;
  const { lastExportAt } = services.backups;
  const lastExport = lastExportAt ? relativeTimeLabel(lastExportAt, services.clock.now()) : t.noExportYet;
  return (
    <HelpSheet title={t.backupAndExport} help={t.exportHelp} onClose={onClose}>
      <SettingsValueTable
        rows={[
          [t.backupContent, t.backupContentNotesAndSettings],
          [t.backupLastExport, lastExport],
        ]}
      />
      {isAvailable ? (
        <>
          <SegmentedTabs<Tab>
            label={t.backupAndExport}
            tabs={[
              { value: 'autoExport', label: t.exportAuto },
              { value: 'manual', label: t.backupManual },
            ]}
            selected={tab.value}
            onSelect={(selected) => {
              tab.value = selected;
            }}
          />
          {/* Both are there, so that the sheet keeps its height and the tabs stay under the finger. */}
          <div class="backup-tabs">
            <div class="backup-tab" data-shown={tab.value === 'autoExport'}>
              <AutoExportTab services={services} />
            </div>
            <div class="backup-tab" data-shown={tab.value === 'manual'}>
              <ManualBackupTab services={services} />
            </div>
          </div>
        </>
      ) : (
        <ManualBackupTab services={services} />
      )}
    </HelpSheet>
  );
}
