import { type CardImageAttachment, type CardVideoAttachment, normalizeBlobHash } from '#features/cards/core';
import type { FileStore } from '#platform';

export type PictureAttachment = CardImageAttachment | CardVideoAttachment;

/**
 * The stored file that shows a picture, or the first frame of a video, with this many pixels on its longer side; null
 * when there is none. The full picture is taken only where the thumbnail would look blurred.
 */
export function pictureFile(
  attachment: PictureAttachment,
  files: Pick<FileStore, 'has'>,
  pixels: number,
): string | null {
  const thumbnail = normalizeBlobHash(attachment.thumbnailHash);
  if (attachment.type === 'video') return thumbnail;
  const full = normalizeBlobHash(attachment.blobHash);
  const isEnough = pixels <= Math.max(attachment.thumbnailWidth ?? pixels, attachment.thumbnailHeight ?? 0) * 1.02;
  const isThumbnailBest = isEnough || isHeic(attachment);
  const [best, other] = isThumbnailBest ? [thumbnail, full] : [full, thumbnail];
  // After a crash the store may not know of its latest files yet, so the better one is tried at least.
  return [best, other].find((hash) => hash && files.has(hash)) ?? best ?? other;
}

/** Width by height; a video is wide as long as nothing is known. */
export function pictureRatio({ type, width, height }: PictureAttachment): number {
  if (width && height && width > 0 && height > 0) return width / height;
  return type === 'video' ? 16 / 9 : 1;
}

/** Most browsers cannot show these. */
function isHeic({ mimeType }: CardImageAttachment): boolean {
  return /hei[cf]/i.test(mimeType ?? '');
}
