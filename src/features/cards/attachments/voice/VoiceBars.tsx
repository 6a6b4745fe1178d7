import './VoiceBars.css';
import type { VoicePlayback } from './VoicePlayback';
import { voiceBarHeights } from './voiceBarHeights';

interface VoiceBarsProps {
  readonly levels: readonly number[] | null;
  readonly count: number;
  readonly playback: VoicePlayback;
}

/** How loud the recording is from its beginning to its end; what was played stands out. */
export function VoiceBars({ levels, count, playback }: VoiceBarsProps) {
  const bars = voiceBarHeights(levels, count).map((height, index) => {
    const half = height * 11.5;
    return `M${index + 0.5} ${13 - half}V${13 + half}`;
  });
  const shape = <path d={bars.join('')} vector-effect="non-scaling-stroke" />;
  const look = { viewBox: `0 0 ${count} 26`, preserveAspectRatio: 'none' };
  return (
    <span
      class="voice-bars"
      data-playing={playback.isPlaying.value || undefined}
      style={{ '--bars': count, '--played': playback.progress.value }}
      aria-hidden="true"
    >
      <svg aria-hidden="true" {...look}>
        {shape}
      </svg>
      <svg aria-hidden="true" {...look} class="voice-bars-played">
        {shape}
      </svg>
    </span>
  );
}
