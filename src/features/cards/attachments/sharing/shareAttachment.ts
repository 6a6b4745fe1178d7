import { texts } from '#l10n';
import type { Clock, FileStore, SaveFile, Share } from '#platform';
import { type Navigator, showFloatingSnackBar } from '#ui_kit';
import { fetchAttachment } from '../transfers/fetchAttachment';
import { attachmentFile, type FiledAttachment } from './attachmentFile';
import { saveAttachment } from './saveAttachment';
import { shareContent } from './shareContent';

interface ShareServices {
  readonly clock: Clock;
  readonly files: FileStore;
  readonly navigator: Navigator;
  readonly saveFile: SaveFile;
  readonly share: Share;
}

export async function shareAttachment(services: ShareServices, attachment: FiledAttachment): Promise<void> {
  const file = (await fetchAttachment(services, attachment)) && (await attachmentFile(services, attachment));
  const save = () => saveAttachment(services, attachment);
  if (file) await shareContent(services.share, { files: [file] }, save);
  else showFloatingSnackBar(texts.value.attachmentNotDownloaded, { duration: 1600 });
}
