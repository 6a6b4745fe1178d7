import { allTexts } from '#l10n/later';
import { Button, CardActionSheetFrame, type Navigator } from '#ui_kit';
import type { CardsBackupImportMode, CardsBackupImportResult } from '../bundle/BackupEngine';

/** What came of a restore. It is plain data, because the app may start again before it is shown. */
export interface RestoredBackup extends CardsBackupImportResult {
  readonly mode: CardsBackupImportMode;
  readonly isBundle: boolean;
  readonly isSnapshot: boolean;
  /** Only then does the user care that it is off now. */
  readonly hadSync: boolean;
}

export function restoredText(restored: RestoredBackup): string {
  const t = allTexts.value;
  const { cardCount, itemCount, templateCount, damagedFileCount, missingFileCount } = restored;
  const { mode, isBundle, isSnapshot, hadSync } = restored;
  const counts = [cardCount, itemCount, templateCount] as const;
  const way = mode === 'merge' ? t.smartMerge : t.overwriteImport;
  const withSync = () =>
    isSnapshot ? t.snapshotRestored(...counts) : t.importCompletedSyncOff(isBundle ? t.restoreBackup : way, ...counts);
  const text = hadSync ? withSync() : t.backupRestored(t.backupCountsSummary(...counts));
  const wasHere = mode === 'merge' && counts.every((count) => count === 0);
  return [
    damagedFileCount && t.backupFilesDamaged(damagedFileCount),
    missingFileCount && t.backupFilesMissing(missingFileCount),
    wasHere && t.backupWasHere,
    (hadSync || !wasHere) && text,
  ]
    .filter(Boolean)
    .join('\n\n');
}

export function showRestored(navigator: Navigator, restored: RestoredBackup): void {
  void navigator.push((page) => {
    const ok = <Button label={allTexts.value.ok} onPress={() => page.close()} />;
    return (
      <CardActionSheetFrame title={allTexts.value.restoreBackup} message={restoredText(restored)} actions={[ok]} />
    );
  }, 'dialog');
}
