import type { ShownTransfer } from '#features/cards/sync';
import { allTexts } from '#l10n/later';

/** What a transfer is called, and what the user should know about it. */
export function transferText({ stage, failure }: ShownTransfer): {
  readonly title: string;
  readonly description: string;
} {
  const t = allTexts.value;
  switch (stage) {
    case 'uploading':
      return { title: t.uploading, description: t.attachmentStillUploading };
    case 'downloading':
      return { title: t.downloadingFile, description: t.downloadingAttachments };
    case 'awaited':
      return { title: t.waitingForSourceDevice, description: t.sourceDeviceNotUploadedYet };
    case 'downloadFailed':
      return { title: t.downloadFailed, description: t.cloudFileDownloadFailed };
    case 'uploadFailed': {
      const reasons = {
        network: t.networkUnstableWillRetry,
        permission: t.remoteFolderNotWritable,
        quota: t.cloudStorageFull,
        tooLarge: t.fileTooLargeToSync,
        missingLocal: t.localFileMissing,
        unknown: t.uploadFailedWillRetry,
      };
      return { title: t.uploadFailed, description: reasons[failure?.reason ?? 'unknown'] };
    }
  }
}
