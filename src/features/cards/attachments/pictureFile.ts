import { type CardImageAttachment, type CardVideoAttachment, normalizeBlobHash } from '#features/cards/core';
import type { FileStore } from '#platform';

export type PictureAttachment = CardImageAttachment | CardVideoAttachment;

/**
 * The stored file that shows a picture, or the first frame of a video, with this many pixels on its longer side; null
 * when none is here. The full picture is taken only where the thumbnail would look blurred.
 */
export function pictureFile(
  attachment: PictureAttachment,
  files: Pick<FileStore, 'has'>,
  pixels: number,
): string | null {
  const ifHere = (value: string | null) => {
    const hash = normalizeBlobHash(value);
    return hash && files.has(hash) ? hash : null;
  };
  const thumbnail = ifHere(attachment.thumbnailHash);
  if (attachment.type === 'video') return thumbnail;
  const isEnough = pixels <= Math.max(attachment.thumbnailWidth ?? pixels, attachment.thumbnailHeight ?? 0) * 1.02;
  if (thumbnail && (isEnough || isHeic(attachment))) return thumbnail;
  return ifHere(attachment.blobHash) ?? thumbnail;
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
