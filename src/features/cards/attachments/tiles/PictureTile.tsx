import './PictureTile.css';
import { useSignal } from '@preact/signals';
import { formatDuration } from '#l10n';
import type { FileStore } from '#platform';
import { Pressable } from '#ui_kit';
import { type PictureAttachment, pictureRatio } from '../pictures/pictureFile';
import { AttachmentPicture } from './AttachmentPicture';
import { PlayMark } from './PlayMark';

interface PictureTileProps {
  readonly attachment: PictureAttachment;
  readonly label: string;
  readonly files: FileStore;
  readonly onOpen: (origin: HTMLElement) => void;
}

const [wide, tall] = [244, 184];

/** A photo or video in a message, in its true proportions before its file is read. */
export function PictureTile({ attachment, label, files, onOpen }: PictureTileProps) {
  const { type, width } = attachment;
  const seenRatio = useSignal<number | null>(null); // Nothing is known of a photo that just arrives.
  const ratio = Math.min(Math.max((!width && seenRatio.value) || pictureRatio(attachment), 0.72), 1.62);
  const shownWidth = ratio >= 1 ? wide : tall;
  const seconds = type === 'video' ? Math.round((attachment.durationMs ?? 0) / 1000) : 0;
  return (
    <Pressable
      class="picture-tile"
      feedback="none"
      style={{ inlineSize: `${shownWidth}px`, aspectRatio: ratio }}
      aria-label={seconds > 0 ? `${label}, ${formatDuration(seconds)}` : label}
      onPress={onOpen}
    >
      <AttachmentPicture
        attachment={attachment}
        files={files}
        side={Math.max(shownWidth, shownWidth / ratio)}
        onSize={(naturalWidth, naturalHeight) => {
          seenRatio.value = naturalWidth / naturalHeight;
        }}
      />
      {type === 'video' && <PlayMark size={44} />}
      {seconds > 0 && <span class="picture-tile-duration">{formatDuration(seconds)}</span>}
    </Pressable>
  );
}
