import { texts } from '#l10n';
import type { Clock, FileStore, Share } from '#platform';
import { showFloatingSnackBar } from '#ui_kit';
import { attachmentFile, type FiledAttachment } from './attachmentFile';
import { shareContent } from './shareContent';

interface ShareServices {
  readonly clock: Clock;
  readonly files: FileStore;
  readonly share: Share;
}

export async function shareAttachment(services: ShareServices, attachment: FiledAttachment): Promise<void> {
  const file = await attachmentFile(services, attachment);
  if (file) await shareContent(services.share, { files: [file] });
  else showFloatingSnackBar(texts.value.attachmentNotDownloaded, { duration: 1600 });
}
