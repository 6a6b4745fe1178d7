import pause from 'icon:ic:round-pause';
import play from 'icon:ic:round-play-arrow';
import { Fragment } from 'preact';
import {
  CardAttachment,
  type CardFileAttachment,
  type CardMessage,
  type CardVoiceAttachment,
} from '#features/cards/core';
import { formatDate, formatDuration, formatFileSize } from '#l10n';
import { allTexts } from '#l10n/later';
import type { FileStore } from '#platform';
import { Icon, type Navigator, Pressable, usePressAndHold } from '#ui_kit';
import { AttachmentPicture } from '../tiles/AttachmentPicture';
import { FileKindBadge } from '../tiles/FileKindBadge';
import { PlayMark } from '../tiles/PlayMark';
import { AttachmentTransferBadge } from '../transfers/AttachmentTransferBadge';
import { useVoicePlayback } from '../voice/useVoicePlayback';
import { VoiceBars } from '../voice/VoiceBars';

interface CardMediaItemProps {
  readonly item: CardMessage;
  readonly files: FileStore;
  readonly navigator: Navigator;
  readonly onOpen: (item: CardMessage) => void;
  readonly onHold: (item: CardMessage) => void;
}

/** A tile or row of the gallery. */
export function CardMediaItem({ item, files, navigator, onOpen, onHold }: CardMediaItemProps) {
  const press = usePressAndHold(() => onHold(item));
  return (
    <li {...press} data-media={item.id}>
      <MediaContent item={item} files={files} onOpen={() => onOpen(item)} />
      <AttachmentTransferBadge attachment={item.attachment} navigator={navigator} />
    </li>
  );
}

interface MediaContentProps extends Pick<CardMediaItemProps, 'item' | 'files'> {
  readonly onOpen: () => void;
}

function MediaContent({ item: { attachment, createdAt }, files, onOpen }: MediaContentProps) {
  const time = formatDate(createdAt, 'Hm');
  if (CardAttachment.isPicture(attachment)) {
    return <MediaTile attachment={attachment} time={time} files={files} onOpen={onOpen} />;
  }
  if (attachment?.type === 'file') return <FileRow file={attachment} time={time} onOpen={onOpen} />;
  if (attachment?.type === 'voice') return <VoiceRow recording={attachment} time={time} files={files} />;
  attachment?.type satisfies 'location' | 'link' | undefined; // A new kind has to be shown above.
  return null;
}

interface MediaTileProps {
  readonly attachment: Parameters<typeof AttachmentPicture>[0]['attachment'];
  readonly time: string;
  readonly files: FileStore;
  readonly onOpen: () => void;
}

function MediaTile({ attachment, time, files, onOpen }: MediaTileProps) {
  const t = allTexts.value;
  const isVideo = attachment.type === 'video';
  const seconds = isVideo ? Math.round((attachment.durationMs ?? 0) / 1000) : 0;
  return (
    <Pressable
      class="media-grid-tile"
      feedback="none"
      aria-label={`${isVideo ? t.attachmentVideo : t.attachmentImage}, ${time}`}
      onPress={onOpen}
    >
      <AttachmentPicture attachment={attachment} files={files} side={150} />
      {isVideo && <PlayMark size={34} />}
      {seconds > 0 && <span class="media-grid-duration">{formatDuration(seconds)}</span>}
    </Pressable>
  );
}

interface FileRowProps {
  readonly file: CardFileAttachment;
  readonly time: string;
  readonly onOpen: () => void;
}

function FileRow({ file, time, onOpen }: FileRowProps) {
  return (
    <Pressable class="media-row" feedback="fill" onPress={onOpen}>
      <FileKindBadge file={file} />
      <span class="media-row-text">
        <span class="media-row-name" dir="auto">
          {file.fileName?.trim() || allTexts.value.untitledFile}
        </span>
        <Facts facts={[file.fileSize === null ? null : formatFileSize(file.fileSize), time]} />
      </span>
    </Pressable>
  );
}

interface VoiceRowProps {
  readonly recording: CardVoiceAttachment;
  readonly time: string;
  readonly files: FileStore;
}

function VoiceRow({ recording, time, files }: VoiceRowProps) {
  const { playback, toggle } = useVoicePlayback(files, recording);
  const isPlaying = playback.isPlaying.value;
  const icon = isPlaying ? pause : play;
  const { durationMs, fileSize } = recording;
  const length = durationMs ? formatDuration(Math.round(durationMs / 1000)) : null;
  return (
    <Pressable
      class="media-row"
      feedback="fill"
      aria-label={[allTexts.value.voice, length, time].filter(Boolean).join(', ')}
      aria-pressed={isPlaying}
      onPress={() => void toggle()}
    >
      <span class="media-row-play">
        <Icon key={icon.path} icon={icon} size={24} />
      </span>
      <span class="media-row-text">
        <VoiceBars levels={recording.waveform} count={28} playback={playback} />
        <Facts facts={[length, fileSize === null ? null : formatFileSize(fileSize), time]} />
      </span>
    </Pressable>
  );
}

/** Each stands for itself, also where the text around runs the other way. */
function Facts({ facts }: { readonly facts: readonly (string | null)[] }) {
  return (
    <span class="media-row-facts">
      {facts
        .filter((fact) => fact !== null)
        .map((fact, index) => (
          <Fragment key={fact}>
            {index > 0 && ' · '}
            <bdi>{fact}</bdi>
          </Fragment>
        ))}
    </span>
  );
}
