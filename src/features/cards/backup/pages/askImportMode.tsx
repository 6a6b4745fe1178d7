import './askImportMode.css';
import { allTexts } from '#l10n/later';
import { type Navigator, Pressable, Sheet } from '#ui_kit';
import type { CardsBackupImportMode, CardsBackupPreview } from '../bundle/BackupEngine';
import type { BackupFile } from '../bundle/BackupFile';
import { BackupSummary } from './BackupSummary';

export interface BackupChoice {
  readonly preview: CardsBackupPreview;
  readonly file: BackupFile;
  /** A snapshot is there to go back to an earlier state; it always takes the place of everything. */
  readonly isSnapshot?: boolean;
}

/** Shows what is in a backup and asks how to bring it in. Undefined when the user wants neither way. */
export function askImportMode(navigator: Navigator, backup: BackupChoice): Promise<CardsBackupImportMode | undefined> {
  return navigator.push<CardsBackupImportMode>((page) => <ImportModeSheet {...backup} onClose={page.close} />, 'sheet');
}

interface ImportModeSheetProps extends BackupChoice {
  readonly onClose: (mode?: CardsBackupImportMode) => void;
}

function ImportModeSheet({ preview, file, isSnapshot = false, onClose }: ImportModeSheetProps) {
  const t = allTexts.value;
  const settingsHint = preview.isBundle ? ` ${t.restoreReplacesSettings}` : '';
  const hints = { merge: t.importNewNotesAndUpdateExisting, overwrite: t.replaceAllDataWithBackup + settingsHint };
  return (
    <Sheet title={isSnapshot ? t.restoreThisSnapshot : t.importThisBackup} onClose={() => onClose()}>
      <BackupSummary preview={preview} file={file} />
      <div class="import-modes">
        {choicesFor(preview, isSnapshot).map(([mode, label], index) => (
          <Pressable key={mode} class="import-mode" data-usual={index === 0} onPress={() => onClose(mode)}>
            <span class="import-mode-label">{label}</span>
            <span class="import-mode-hint">{hints[mode]}</span>
          </Pressable>
        ))}
      </div>
    </Sheet>
  );
}

/** The usual one first. */
function choicesFor(
  { isBundle }: CardsBackupPreview,
  isSnapshot: boolean,
): readonly (readonly [CardsBackupImportMode, string])[] {
  const t = allTexts.value;
  if (isSnapshot) return [['overwrite', t.restore]];
  if (!isBundle) {
    return [
      ['overwrite', t.overwrite],
      ['merge', t.merge],
    ];
  }
  return [
    ['merge', t.mergeImportRecommended],
    ['overwrite', t.overwriteImport],
  ];
}
