import './AttachmentPicture.css';
import { useSignal } from '@preact/signals';
import { useRef } from 'preact/hooks';
import type { FileStore } from '#platform';
import { type PictureAttachment, pictureFile } from '../pictures/pictureFile';
import { MissingMediaPlaceholder } from './MissingMediaPlaceholder';
import { useFileUrl } from './useFileUrl';
import { useNearScreen } from './useNearScreen';

interface AttachmentPictureProps {
  readonly attachment: PictureAttachment;
  readonly files: FileStore;
  /** The longer side of its box in pixels of the page. */
  readonly side: number;
  readonly onSize?: (width: number, height: number) => void;
}

/** A photo, or the first frame of a video, filling its box. It takes memory only near the screen. */
export function AttachmentPicture({ attachment, files, side, onSize }: AttachmentPictureProps) {
  const box = useRef<HTMLSpanElement>(null);
  const brokenUrl = useSignal<string | null>(null);
  const isNear = useNearScreen(box);
  const hash = pictureFile(attachment, files, side * devicePixelRatio);
  const storedUrl = useFileUrl(files, isNear ? hash : null);
  const { localPath, type } = attachment;
  const isArriving = localPath?.startsWith('blob:') ?? false;
  const shown = useRef<string | null>(null); // The arriving picture stays until the stored one is there.
  if (!isNear) shown.current = null;
  else shown.current = storedUrl ?? (isArriving && type === 'image' ? localPath : shown.current);
  const url = shown.current;
  const mayBeClear = type === 'image' && /png|webp|gif/.test(attachment.mimeType ?? ''); // Looking costs time.
  const isNotHere = !isArriving && storedUrl === null;
  const isUnseen = isNotHere || (!isArriving && !hash) || (url !== null && url === brokenUrl.value);
  return (
    <span ref={box} class="attachment-picture">
      {isUnseen ? (
        <MissingMediaPlaceholder type={type} hash={hash} isNotHere={isNotHere} isSmall={side < 100} />
      ) : (
        url && (
          <img
            src={url}
            alt=""
            decoding="async"
            draggable={false}
            onLoad={({ currentTarget }) => {
              currentTarget.dataset.loaded = '';
              currentTarget.dataset.clear = `${mayBeClear && hasClearCorner(currentTarget)}`;
              onSize?.(currentTarget.naturalWidth, currentTarget.naturalHeight);
            }}
            onError={() => {
              brokenUrl.value = url;
            }}
          />
        )
      )}
    </span>
  );
}

/** Stickers and drawings stand on what lies behind them. */
function hasClearCorner(image: HTMLImageElement): boolean {
  const context = new OffscreenCanvas(1, 1).getContext('2d');
  context?.drawImage(image, 0, 0);
  return context?.getImageData(0, 0, 1, 1).data[3] === 0;
}
