import './QuotedThumbnail.css';
import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { CardAttachment, type CardMessageReference, type CardsRepository } from '#features/cards/core';
import type { FileStore } from '#platform';
import type { PictureAttachment } from '../pictures/pictureFile';
import { AttachmentPicture } from './AttachmentPicture';
import { PlayMark } from './PlayMark';

interface QuotedThumbnailProps {
  readonly reference: Pick<CardMessageReference, 'threadId' | 'messageId' | 'contentTypeSnapshot'>;
  readonly cards: CardsRepository;
  readonly files: FileStore;
  /** In pixels. */
  readonly size: number;
}

/** A quoted photo or video in small. Other things are told by their texts, and so is what was deleted. */
export function QuotedThumbnail({ reference, cards, files, size }: QuotedThumbnailProps) {
  const { threadId, messageId, contentTypeSnapshot: kind } = reference;
  const isPicture = kind === 'image' || kind === 'video';
  /** Undefined until the quoted item was read: its place is kept so long. */
  const picture = useSignal<PictureAttachment | null | undefined>(undefined);
  useEffect(() => {
    if (!isPicture) return;
    let isWanted = true;
    const show = async () => {
      const attachment = (await cards.loadMessage(threadId, messageId))?.attachment;
      const found = CardAttachment.isPicture(attachment) ? attachment : null;
      if (isWanted) picture.value = found;
    };
    show().catch((error) => console.warn('A quoted picture cannot be shown', error));
    return () => {
      isWanted = false;
    };
  }, [cards, threadId, messageId, isPicture]);
  if (!isPicture || picture.value === null) return null;
  return (
    <span class="quoted-thumbnail" style={{ inlineSize: `${size}px`, blockSize: `${size}px` }}>
      {picture.value && <AttachmentPicture attachment={picture.value} files={files} side={size} />}
      {picture.value?.type === 'video' && <PlayMark size={size * 0.6} />}
    </span>
  );
}
