import { pluralIn } from '#l10n/plural';

const plural = pluralIn('en');

export const firstAttachmentTexts = {
  attachments: 'Attachments',
  photos: 'Photos',
  tapToRetry: 'Tap to retry',
  downloadFailed: 'Download failed',
  downloadingFile: 'Downloading file',
  tapToDownload: 'Tap to download',
  uploadFailed: 'Upload failed',
  uploading: 'Uploading',
  cloudStorageFull: 'Cloud storage is full. Free up space and try again.',
  fileTooLargeToSync: 'The file is too large to sync.',
  syncCompleteAttachmentsNeedAttention: (count: number) => `Sync complete, ${count} attachment(s) need attention`,
  download: 'Download',
  attachmentNotDownloaded: 'Attachment is not on this device',
  attachmentsCount: (count: number) =>
    plural(count, { zero: '0 attachments', one: '1 attachment', other: `${count} attachments` }),
  attachmentVideo: 'Video',
  attachmentImage: 'Image',
};
