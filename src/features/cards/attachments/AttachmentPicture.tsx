import './AttachmentPicture.css';
import { useSignal } from '@preact/signals';
import { useRef } from 'preact/hooks';
import type { FileStore } from '#platform';
import { MissingMediaPlaceholder } from './MissingMediaPlaceholder';
import { type PictureAttachment, pictureFile } from './pictureFile';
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
  const arrivingUrl = type === 'image' && isNear && localPath?.startsWith('blob:') ? localPath : null;
  const url = storedUrl ?? arrivingUrl;
  const isMissing = !hash && !localPath?.startsWith('blob:');
  return (
    <span ref={box} class="attachment-picture">
      {isMissing || (url && url === brokenUrl.value) ? (
        <MissingMediaPlaceholder type={type} isNotHere={isMissing} isSmall={side < 100} />
      ) : (
        url && (
          <img
            src={url}
            alt=""
            decoding="async"
            draggable={false}
            onLoad={({ currentTarget }) => {
              currentTarget.dataset.loaded = '';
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
