import type { Time } from '#platform';

/** Files are named by the SHA-256 digest of their content; a local path exists only on the device that made the file. */
interface FileFields {
  readonly localPath: string | null;
  readonly blobHash: string | null;
  readonly mimeType: string | null;
  readonly fileSize: number | null;
  /** Equals blobHash when not given. */
  readonly syncFileId: string | null;
}

interface PictureFields extends FileFields {
  readonly thumbnailPath: string | null;
  readonly thumbnailHash: string | null;
  readonly thumbnailWidth: number | null;
  readonly thumbnailHeight: number | null;
  readonly width: number | null;
  readonly height: number | null;
}

export interface CardImageAttachment extends PictureFields {
  readonly type: 'image';
}

export interface CardVideoAttachment extends PictureFields {
  readonly type: 'video';
  readonly durationMs: number | null;
}

export interface CardVoiceAttachment extends FileFields {
  readonly type: 'voice';
  readonly durationMs: number | null;
  /** Heights of the bars drawn for the recording. */
  readonly waveform: readonly number[] | null;
  /** Never empty. */
  readonly transcript: string | null;
}

export interface CardFileAttachment extends FileFields {
  readonly type: 'file';
  readonly fileName: string | null;
}

export interface CardLocationAttachment {
  readonly type: 'location';
  readonly latitude: number | null;
  readonly longitude: number | null;
  readonly address: string | null;
  readonly name: string | null;
  /** Picture of the map on this device. */
  readonly snapshotPath: string | null;
}

export interface CardLinkAttachment {
  readonly type: 'link';
  readonly url: string;
  readonly title: string | null;
  readonly description: string | null;
  readonly imageUrl: string | null;
  readonly faviconUrl: string | null;
  readonly siteName: string | null;
  readonly fetchedAt: Time | null;
}

/** What an item carries besides its text. */
export type CardAttachment =
  | CardImageAttachment
  | CardVideoAttachment
  | CardVoiceAttachment
  | CardFileAttachment
  | CardLocationAttachment
  | CardLinkAttachment;
