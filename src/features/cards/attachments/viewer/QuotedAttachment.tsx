import './QuotedAttachment.css';
import { useRef } from 'preact/hooks';
import {
  CardAttachment,
  type CardFileAttachment,
  type CardImageAttachment,
  type CardMessage,
  type CardVideoAttachment,
} from '#features/cards/core';
import { formatFileSize } from '#l10n';
import { allTexts } from '#l10n/later';
import type { FileStore } from '#platform';
import { Button, Pressable } from '#ui_kit';
import type { AttachmentViewServices } from '../file_preview/AttachmentViewServices';
import { openFileAttachmentPreview } from '../file_preview/openFileAttachmentPreview';
import { ZoomablePicture } from '../file_preview/ZoomablePicture';
import { pictureFile, pictureRatio } from '../pictures/pictureFile';
import { AttachmentPicture } from '../tiles/AttachmentPicture';
import { FileKindBadge } from '../tiles/FileKindBadge';
import { PlayMark } from '../tiles/PlayMark';
import { useFileUrl } from '../tiles/useFileUrl';
import { VoiceTile } from '../tiles/VoiceTile';
import { openMediaViewerForItems } from './openMediaViewerForItems';

interface QuotedAttachmentProps {
  readonly item: CardMessage;
  readonly services: AttachmentViewServices;
}

/** Whether there is more to see of a quoted item than its text. */
export function hasQuotedAttachment({ attachment }: CardMessage, files: FileStore): boolean {
  if (CardAttachment.isPicture(attachment)) return pictureFile(attachment, files, 0) !== null;
  if (attachment?.type === 'file' || attachment?.type === 'voice') return true;
  attachment?.type satisfies 'location' | 'link' | undefined; // A new kind has to say whether there is more to see of it.
  return false;
}

/** What a quoted item holds, in large. */
export function QuotedAttachment({ item, services }: QuotedAttachmentProps) {
  const { attachment } = item;
  const { files } = services;
  return (
    <div class="quoted-attachment">
      {attachment?.type === 'image' && <QuotedPicture picture={attachment} files={files} />}
      {attachment?.type === 'video' && <QuotedVideo item={item} video={attachment} services={services} />}
      {attachment?.type === 'voice' && <VoiceTile recording={attachment} files={files} />}
      {attachment?.type === 'file' && (
        <QuotedFile file={attachment} onOpen={() => void openFileAttachmentPreview(services, item)} />
      )}
    </div>
  );
}

function QuotedPicture({ picture, files }: { readonly picture: CardImageAttachment; readonly files: FileStore }) {
  const url = useFileUrl(files, pictureFile(picture, files, Number.POSITIVE_INFINITY));
  return url && <ZoomablePicture url={url} width={pictureRatio(picture)} height={1} mostZoom={4} />;
}

interface QuotedVideoProps extends QuotedAttachmentProps {
  readonly video: CardVideoAttachment;
}

function QuotedVideo({ item, video, services }: QuotedVideoProps) {
  const tile = useRef<HTMLElement | null>(null);
  return (
    <Pressable
      class="quoted-video"
      feedback="none"
      style={{ aspectRatio: pictureRatio(video) }}
      aria-label={allTexts.value.attachmentVideo}
      onPress={(button) => {
        tile.current = button;
        void openMediaViewerForItems(services, [item], item.id, () => tile.current);
      }}
    >
      <AttachmentPicture attachment={video} files={services.files} side={innerWidth} />
      <PlayMark size={60} />
    </Pressable>
  );
}

function QuotedFile({ file, onOpen }: { readonly file: CardFileAttachment; readonly onOpen: () => void }) {
  const t = allTexts.value;
  return (
    <div class="quoted-file">
      <FileKindBadge file={file} />
      <h2 dir="auto">{file.fileName?.trim() || t.attachmentFile}</h2>
      {file.fileSize !== null && <bdi>{formatFileSize(file.fileSize)}</bdi>}
      <Button label={t.openFile} onPress={onOpen} />
    </div>
  );
}
