import './SoundPreview.css';
import sound from 'icon:ic:outline-audio-file';
import pause from 'icon:ic:round-pause';
import play from 'icon:ic:round-play-arrow';
import type { CardFileAttachment } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import type { FileStore } from '#platform';
import { Icon, IconButton, ProgressBar } from '#ui_kit';
import { useVoicePlayback } from '../voice/useVoicePlayback';

interface SoundPreviewProps {
  readonly file: CardFileAttachment;
  readonly files: FileStore;
}

export function SoundPreview({ file, files }: SoundPreviewProps) {
  const t = allTexts.value;
  const { playback, toggle } = useVoicePlayback(files, file);
  const isPlaying = playback.isPlaying.value;
  return (
    <div class="file-preview-body">
      <div class="sound-preview">
        <h2 dir="auto">
          <Icon icon={sound} size={48} />
          {file.fileName?.trim() || t.sound}
        </h2>
        <IconButton
          icon={isPlaying ? pause : play}
          iconSize={28}
          look="tinted"
          label={t.play}
          aria-pressed={isPlaying}
          onPress={() => void toggle()}
        />
        <ProgressBar label={t.sound} value={playback.progress.value} />
      </div>
    </div>
  );
}
