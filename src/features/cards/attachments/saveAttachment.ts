import { texts } from '#l10n';
import type { Clock, FileStore, SaveFile } from '#platform';
import { type Navigator, showFloatingSnackBar } from '#ui_kit';
import { attachmentFile, type FiledAttachment } from './attachmentFile';
import { fetchAttachment } from './fetchAttachment';

interface SaveServices {
  readonly clock: Clock;
  readonly files: FileStore;
  readonly navigator: Navigator;
  readonly saveFile: SaveFile;
}

const messageMillis = 1600;

/** Gives the user a copy outside the app. */
export async function saveAttachment(services: SaveServices, attachment: FiledAttachment): Promise<void> {
  const t = texts.value;
  const show = (text: string) => showFloatingSnackBar(text, { duration: messageMillis });
  try {
    const file = (await fetchAttachment(services, attachment)) && (await attachmentFile(services, attachment));
    if (!file) return show(t.attachmentNotDownloaded);
    services.saveFile.save(file, file.name);
    show(t.downloadStarted); // The browser does not say how it ends.
  } catch (error) {
    console.error('An attachment was not saved', error);
    show(
      { image: t.saveFailed, video: t.failedToSaveVideo, voice: t.saveFailed, file: t.failedToSaveFile }[
        attachment.type
      ],
    );
  }
}
