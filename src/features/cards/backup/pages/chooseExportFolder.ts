import { allTexts } from '#l10n/later';
import { errorText } from '#platform';
import { showTransientMessage } from '#ui_kit';
import type { CardsAutoExportService } from '../runs/CardsAutoExportService';

/** Lets the user choose the folder and says what came of it. True when there is a new one. */
export async function chooseExportFolder(autoExport: CardsAutoExportService): Promise<boolean> {
  const t = allTexts.value;
  try {
    const picked = await autoExport.pickFolder();
    showTransientMessage(picked ? t.selectedDirectory(picked.path) : t.noExportDirectorySelected);
    return picked !== null;
  } catch (error) {
    showTransientMessage(t.exportDirectorySetFailed(errorText(error)));
    return false;
  }
}
