import type PhotoSwipe from 'photoswipe';
import type { SlideData } from 'photoswipe';
import { CardAttachment, type CardMessage } from '#features/cards/core';
import { pictureRatio } from '../pictures/pictureFile';

export type Content = NonNullable<PhotoSwipe['currSlide']>['content'];

/** Sizes only tell the proportions; pictures smaller than the screen fill it, too. */
const longestSide = 4000;

export function itemOf(data: SlideData): CardMessage {
  return data.item;
}

export function isVideo(data: SlideData): boolean {
  return data.type === 'video';
}

export function slideSize({ attachment }: CardMessage, below: HTMLImageElement | null | undefined): SlideData {
  const isPicture = CardAttachment.isPicture(attachment);
  if (!isPicture) return { type: 'image', ...sized(1) };
  const isKnown = attachment.width || !below?.naturalHeight; // Nothing is stored yet of a photo that just arrives.
  return {
    type: attachment.type,
    ...sized(isKnown ? pictureRatio(attachment) : below.naturalWidth / below.naturalHeight),
  };
}

function sized(ratio: number) {
  return { width: longestSide * Math.min(1, ratio), height: longestSide / Math.max(1, ratio) };
}

export function isHeic({ attachment }: CardMessage): boolean {
  return attachment?.type === 'image' && /hei[cf]/.test(attachment.mimeType ?? '');
}

export async function isShown(image: HTMLImageElement, url: string): Promise<boolean> {
  image.src = url;
  return image.decode().then(
    () => true,
    () => false,
  );
}

/** Other devices may have stored the size of a photo as its camera lay. While it grows, that waits: it would end there. */
export function fitToPicture(
  pages: PhotoSwipe,
  content: Content,
  { naturalWidth, naturalHeight }: HTMLImageElement,
): void {
  const { width, height } = sized(naturalWidth / naturalHeight || 1);
  if (Math.abs(width / height / (content.width / content.height) - 1) < 0.02) return;
  const resize = () => {
    Object.assign(content, { width, height });
    Object.assign(content.data, { width, height });
    if (!content.slide) return;
    Object.assign(content.slide, { width, height });
    content.slide.resize();
  };
  if (pages.opener.isOpening) pages.on('openingAnimationEnd', resize);
  else resize();
}
