import './VoiceTile.css';
import pause from 'icon:ic:round-pause';
import play from 'icon:ic:round-play-arrow';
import type { CardVoiceAttachment } from '#features/cards/core';
import { formatDuration, texts } from '#l10n';
import type { FileStore } from '#platform';
import { Icon, Pressable } from '#ui_kit';
import { useVoicePlayback } from '../voice/useVoicePlayback';
import { VoiceBars } from '../voice/VoiceBars';

interface VoiceTileProps {
  readonly recording: CardVoiceAttachment;
  readonly files: FileStore;
}

/** A recording in a message. A tap plays it, the next one pauses it. Below it stands what was said, where that is known. */
export function VoiceTile({ recording, files }: VoiceTileProps) {
  const { playback, toggle } = useVoicePlayback(files, recording);
  const seconds = Math.max(1, Math.round((recording.durationMs ?? 0) / 1000));
  const length = Math.min(seconds / 30, 1);
  const isPlaying = playback.isPlaying.value;
  const icon = isPlaying ? pause : play;
  const transcript = recording.transcript?.trim();
  return (
    <>
      <Pressable
        class="voice-tile"
        feedback="none"
        style={{ '--length': length }}
        aria-label={`${texts.value.voice}, ${formatDuration(seconds)}`}
        aria-pressed={isPlaying}
        onPress={() => void toggle()}
      >
        <Icon key={icon.path} icon={icon} size={24} />
        <VoiceBars levels={recording.waveform} count={Math.round(10 + 18 * length)} playback={playback} />
        <span class="voice-tile-length">{seconds}"</span>
      </Pressable>
      {transcript && (
        <p class="voice-tile-transcript" dir="auto">
          {transcript}
        </p>
      )}
    </>
  );
}
