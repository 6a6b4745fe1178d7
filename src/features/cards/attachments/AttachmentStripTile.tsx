import './AttachmentStripTile.css';
import placeIcon from 'icon:ic:outline-place';
import link from 'icon:ic:round-link';
import pause from 'icon:ic:round-pause';
import play from 'icon:ic:round-play-arrow';
import { messageLabel } from '#features/cards/appearance';
import type {
  CardFileAttachment,
  CardLocationAttachment,
  CardMessage,
  CardVoiceAttachment,
} from '#features/cards/core';
import { formatDuration, formatFileSize, texts } from '#l10n';
import type { FileStore } from '#platform';
import { Icon, Pressable } from '#ui_kit';
import { AttachmentPicture } from './AttachmentPicture';
import type { AttachmentItem } from './AttachmentStrip';
import { FileKindBadge } from './FileKindBadge';
import { PlayMark } from './PlayMark';
import { placeTexts } from './placeTexts';
import { useVoicePlayback } from './useVoicePlayback';
import { VoiceBars } from './VoiceBars';

interface AttachmentStripTileProps {
  readonly item: AttachmentItem;
  /** It has the whole width then. */
  readonly isAlone: boolean;
  readonly files: FileStore;
  readonly onOpen: (message: CardMessage, origin: HTMLElement) => void;
}

export function AttachmentStripTile({ item, isAlone, files, onOpen }: AttachmentStripTileProps) {
  const t = texts.value;
  const message = item.message.value;
  const { attachment } = message;
  const open = (origin: HTMLElement) => onOpen(message, origin);
  if (attachment?.type === 'voice') return <StripVoice recording={attachment} files={files} />;
  if (attachment?.type === 'file') return <StripFile file={attachment} onOpen={open} />;
  if (attachment?.type === 'location') return <StripPlace place={attachment} onOpen={open} />;
  if (attachment?.type === 'image' || attachment?.type === 'video') {
    const isVideo = attachment.type === 'video';
    return (
      <Pressable class="strip-picture" feedback="none" aria-label={messageLabel(message)} onPress={open}>
        <AttachmentPicture
          attachment={attachment}
          files={files}
          side={isAlone ? Math.min(innerWidth - 32, 720) : 160}
        />
        {isVideo && <PlayMark size={36} />}
      </Pressable>
    );
  }
  const isPlace = message.contentType === 'location';
  return (
    <div class="strip-file">
      <Icon icon={isPlace ? placeIcon : link} size={34} />
      <span class="strip-file-name" dir="auto">
        {message.content.trim() || (message.contentType === 'link' ? t.attachmentLink : t.attachmentLabel)}
      </span>
    </div>
  );
}

interface StripFileProps {
  readonly file: CardFileAttachment;
  readonly onOpen: (origin: HTMLElement) => void;
}

function StripFile({ file, onOpen }: StripFileProps) {
  return (
    <Pressable class="strip-file" onPress={onOpen}>
      <FileKindBadge file={file} />
      <span>
        <span class="strip-file-name" dir="auto">
          {file.fileName?.trim() || texts.value.attachmentFile}
        </span>
        {file.fileSize !== null && <bdi class="strip-file-size">{formatFileSize(file.fileSize)}</bdi>}
      </span>
    </Pressable>
  );
}

interface StripPlaceProps {
  readonly place: CardLocationAttachment;
  readonly onOpen: (origin: HTMLElement) => void;
}

function StripPlace({ place, onOpen }: StripPlaceProps) {
  const { title, where } = placeTexts(place);
  return (
    <Pressable class="strip-file" onPress={onOpen}>
      <Icon icon={placeIcon} size={34} />
      <span>
        <span class="strip-file-name" dir="auto">
          {title}
        </span>
        {where && <bdi class="strip-file-size">{where}</bdi>}
      </span>
    </Pressable>
  );
}

interface StripVoiceProps {
  readonly recording: CardVoiceAttachment;
  readonly files: FileStore;
}

function StripVoice({ recording, files }: StripVoiceProps) {
  const { playback, toggle } = useVoicePlayback(files, recording);
  const isPlaying = playback.isPlaying.value;
  const length = formatDuration(Math.max(1, Math.round((recording.durationMs ?? 0) / 1000)));
  const icon = isPlaying ? pause : play;
  return (
    <Pressable
      class="strip-voice"
      aria-label={`${texts.value.voice}, ${length}`}
      aria-pressed={isPlaying}
      onPress={() => void toggle()}
    >
      <span class="strip-voice-head">
        <span class="strip-voice-button">
          <Icon key={icon.path} icon={icon} size={24} />
        </span>
        <span class="strip-voice-length">{length}</span>
      </span>
      <VoiceBars levels={recording.waveform} count={18} playback={playback} />
    </Pressable>
  );
}
