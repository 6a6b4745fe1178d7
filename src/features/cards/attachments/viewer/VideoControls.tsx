import './VideoControls.css';
import pause from 'icon:ic:round-pause';
import play from 'icon:ic:round-play-arrow';
import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { formatDuration } from '#l10n';
import { allTexts } from '#l10n/later';
import { IconButton } from '#ui_kit';

interface VideoControlsProps {
  readonly player: HTMLVideoElement;
  /** As stored with the video: some files do not know their own length. */
  readonly durationMs: number | null;
  readonly isHidden: boolean;
}

export function VideoControls({ player, durationMs, isHidden }: VideoControlsProps) {
  const t = allTexts.value;
  const time = useSignal(0);
  const isPaused = useSignal(player.paused);
  useEffect(() => {
    let frame = 0;
    const follow = () => {
      cancelAnimationFrame(frame);
      time.value = player.currentTime;
      isPaused.value = player.paused;
      if (!player.paused) frame = requestAnimationFrame(follow);
    };
    const events = ['play', 'pause', 'seeked', 'loadedmetadata'];
    for (const event of events) player.addEventListener(event, follow);
    follow();
    return () => {
      cancelAnimationFrame(frame);
      for (const event of events) player.removeEventListener(event, follow);
    };
  }, [player]);
  const length = Number.isFinite(player.duration) ? player.duration : (durationMs ?? 0) / 1000;
  const [shownTime, shownLength] = [time.value, length].map((seconds) => formatDuration(Math.floor(seconds)));
  return (
    <div class="video-controls" data-hidden={isHidden}>
      <IconButton
        icon={isPaused.value ? play : pause}
        iconSize={28}
        label={t.play}
        aria-pressed={!isPaused.value}
        onPress={() => void (player.paused ? player.play().catch(() => {}) : player.pause())}
      />
      <span>{shownTime}</span>
      <input
        type="range"
        min={0}
        max={length}
        step="any"
        value={time.value}
        style={{ '--played': `${length > 0 ? (time.value / length) * 100 : 0}%` }}
        aria-label={t.attachmentVideo}
        aria-valuetext={shownTime}
        onInput={({ currentTarget }) => {
          player.currentTime = time.value = currentTarget.valueAsNumber;
        }}
      />
      <span>{shownLength}</span>
    </div>
  );
}
