import { allTexts } from '#l10n/later';
import type { Clock, FileStore, SaveFile } from '#platform';
import { type Navigator, showFloatingSnackBar } from '#ui_kit';
import { fetchAttachment } from '../transfers/fetchAttachment';
import { attachmentFile, type FiledAttachment } from './attachmentFile';
import { saveContent } from './saveContent';

interface SaveServices {
  readonly clock: Clock;
  readonly files: FileStore;
  readonly navigator: Navigator;
  readonly saveFile: SaveFile;
}

/** Gives the user a copy outside the app. */
export async function saveAttachment(services: SaveServices, attachment: FiledAttachment): Promise<void> {
  const t = allTexts.value;
  const show = (text: string) => showFloatingSnackBar(text, { duration: 1600 });
  try {
    const file = (await fetchAttachment(services, attachment)) && (await attachmentFile(services, attachment));
    if (file) await saveContent(services.saveFile, file);
    else show(t.attachmentNotDownloaded);
  } catch (error) {
    console.error('An attachment was not saved', error);
    show(
      { image: t.saveFailed, video: t.failedToSaveVideo, voice: t.saveFailed, file: t.failedToSaveFile }[
        attachment.type
      ],
    );
  }
}
