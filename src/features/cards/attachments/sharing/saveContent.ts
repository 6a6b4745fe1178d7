import { allTexts } from '#l10n/later';
import type { SaveFile } from '#platform';
import { showFloatingSnackBar } from '#ui_kit';

/** Gives the user a copy of a file outside the app, and tells how that went. Fails when the system does. */
export async function saveContent(saveFile: SaveFile, file: File): Promise<void> {
  const t = allTexts.value;
  const result = await saveFile.save(file, file.name);
  if (result !== 'closed')
    showFloatingSnackBar(result === 'saved' ? t.fileSaved : t.downloadStarted, { duration: 1600 });
}
