import './BackupFilesSheet.css';
import problem from 'icon:ic:outline-error-outline';
import inventory from 'icon:ic:outline-inventory-2';
import trash from 'icon:ic:round-delete-outline';
import restore from 'icon:ic:round-restore';
import warning from 'icon:ic:round-warning-amber';
import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { nameByText } from '#l10n';
import { allTexts } from '#l10n/later';
import { errorText, type Time } from '#platform';
import {
  ActivityIndicator,
  EmptyState,
  GroupedCard,
  hapticImpactIfEnabled,
  SettingsBanner,
  SettingsRow,
  Sheet,
} from '#ui_kit';
import { SwipeRow, swipeRowGestures, useListGestures } from '#ui_kit/lists';
import type { CardsBackupPreview } from '../bundle/BackupEngine';
import type { BackupFileList, ListedBackup } from './BackupFileList';
import { backupLabel } from './backupLabel';
import { timeAgo } from './timeAgo';

interface BackupFilesSheetProps {
  readonly title: string;
  readonly list: BackupFileList;
  readonly now: Time;
  readonly onChoose: (backup: ListedBackup, preview: CardsBackupPreview) => void;
  /** Offered by holding a file or drawing it aside, and for one that cannot be read. */
  readonly onDelete: (backup: ListedBackup) => void;
  readonly onClose: () => void;
}

/** Backups to choose from, the newest first. */
export function BackupFilesSheet({ title, list, now, onChoose, onDelete, onClose }: BackupFilesSheetProps) {
  const t = allTexts.value;
  const files = list.files.value;
  useEffect(() => {
    void list.load();
    return () => list.close();
  }, [list]);
  const askToDelete = (name: string) => {
    const file = files?.find((each) => each.name === name);
    if (file) onDelete(file);
  };
  const swiped = useSignal<string | null>(null);
  const closeSwiped = () => {
    swiped.value = null;
  };
  const swiping = swipeRowGestures({
    isOpen: (name) => swiped.value === name,
    onOpen: (name) => {
      swiped.value = name;
    },
    onClose: closeSwiped,
  });
  const holding = { onHoldStart: hapticImpactIfEnabled, onHold: askToDelete, onMenu: askToDelete };
  const rows = useListGestures<HTMLDivElement>({ ...swiping, ...holding });
  const deleteSwiped = () => {
    if (swiped.value) askToDelete(swiped.value);
    closeSwiped();
  };
  const actions = [{ label: t.commonDelete, icon: trash, isDestructive: true, onPress: deleteSwiped }];
  return (
    <Sheet title={title} onClose={onClose}>
      {list.error.value !== null && <SettingsBanner icon={problem} text={errorText(list.error.value)} isError />}
      {!files && list.error.value === null && <ActivityIndicator isCentred />}
      {files?.length === 0 && <EmptyState icon={inventory} title={t.noRestorableSnapshotsYet} />}
      <div ref={rows} class="backup-files">
        {files && files.length > 0 && (
          <GroupedCard>
            {files.map((file) => (
              <div key={file.name} data-row={file.name}>
                <SwipeRow actions={actions} isOpen={swiped.value === file.name} onClose={closeSwiped}>
                  <BackupFileRow file={file} now={now} onChoose={onChoose} onDelete={onDelete} />
                </SwipeRow>
              </div>
            ))}
          </GroupedCard>
        )}
      </div>
    </Sheet>
  );
}

interface BackupFileRowProps extends Pick<BackupFilesSheetProps, 'now' | 'onChoose' | 'onDelete'> {
  readonly file: ListedBackup;
}

function BackupFileRow({ file, now, onChoose, onDelete }: BackupFileRowProps) {
  const t = allTexts.value;
  const content = file.content.value;
  const title = backupLabel(file);
  if (content && 'error' in content) {
    return (
      <SettingsRow
        icon={warning}
        title={title}
        subtitle={t.unreadableWithDetail(content.error)}
        isDestructive
        onPress={() => onDelete(file)}
      />
    );
  }
  const latest = content?.cards[0];
  const marks = [file.time && timeAgo(file.time, now), latest && nameByText(latest.title, latest.text)]
    .filter(Boolean)
    .join(' · ');
  const counts = content && t.notesItemsTemplatesCount(content.cardCount, content.itemCount, content.templateCount);
  return (
    <SettingsRow
      icon={restore}
      title={title}
      subtitle={`${counts ?? '…'}\n${marks}`}
      isEnabled={content !== null}
      onPress={() => content && onChoose(file, content)}
    />
  );
}
