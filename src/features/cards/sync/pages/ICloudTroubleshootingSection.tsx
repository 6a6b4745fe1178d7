import './ICloudTroubleshootingSection.css';
import repair from 'icon:ic:outline-build';
import clear from 'icon:ic:round-cloud-off';
import replace from 'icon:ic:round-download';
import fold from 'icon:ic:round-expand-more';
import rebuild from 'icon:ic:round-upload';
import { useSignal } from '@preact/signals';
import { allTexts } from '#l10n/later';
import { errorText } from '#platform';
import {
  confirmDestructiveAction,
  GroupedCard,
  Icon,
  type Navigator,
  Pressable,
  SettingsRow,
  showTransientMessage,
  Unfolding,
} from '#ui_kit';
import type { CloudMaintenance } from '../remote/CloudBackends';
import type { SyncState } from './SyncState';
import { describeSyncIssue } from './syncSummary';

interface ICloudTroubleshootingSectionProps {
  readonly sync: SyncState;
  readonly navigator: Navigator;
  readonly needsAttention: boolean;
}

/** What to do when the notes here and those in the platform's cloud no longer fit together. */
export function ICloudTroubleshootingSection({ sync, navigator, needsAttention }: ICloudTroubleshootingSectionProps) {
  const t = allTexts.value;
  const isOpen = useSignal(false);
  const isBusy = useSignal(false);
  const actions = [
    {
      action: 'rebuildRemote',
      icon: rebuild,
      label: t.rebuildICloudFromLocal,
      title: t.rebuildICloudFromDeviceTitle,
      message: t.rebuildICloudFromDeviceMessage,
      done: t.iCloudRebuiltFromDevice,
    },
    {
      action: 'replaceLocal',
      icon: replace,
      label: t.replaceLocalFromICloud,
      title: t.replaceLocalFromICloudTitle,
      message: t.replaceLocalFromICloudMessage,
      done: t.localNotesRebuiltFromICloud,
    },
    {
      action: 'clearRemote',
      icon: clear,
      label: t.clearICloudRecords,
      title: t.clearICloudRecordsTitle,
      message: t.clearICloudRecordsMessage,
      done: t.iCloudRecordsClearedSyncPaused,
    },
  ] as const;

  const maintain = async (action: CloudMaintenance, done: string) => {
    isBusy.value = true;
    try {
      await sync.maintainCloud(action);
      showTransientMessage(done);
    } catch (error) {
      showTransientMessage(t.syncFailedWithError(describeSyncIssue(errorText(error))));
    } finally {
      isBusy.value = false;
    }
  };

  return (
    <section class="icloud-repair" data-attention={needsAttention}>
      <Pressable
        class="icloud-repair-title"
        aria-expanded={isOpen.value}
        onPress={() => {
          isOpen.value = !isOpen.value;
        }}
      >
        <Icon icon={repair} size={13} />
        <span>{t.iCloudSyncRepair}</span>
        <Icon icon={fold} size={14} />
      </Pressable>
      <Unfolding isOpen={isOpen.value}>
        <GroupedCard>
          {actions.map(({ action, icon, label, title, message, done }) => (
            <SettingsRow
              key={action}
              icon={icon}
              title={label}
              isEnabled={!isBusy.value && !sync.isRunning}
              onPress={async () => {
                const question = { title, message, confirmLabel: label, icon };
                if (await confirmDestructiveAction(navigator, question)) await maintain(action, done);
              }}
            />
          ))}
        </GroupedCard>
      </Unfolding>
    </section>
  );
}
