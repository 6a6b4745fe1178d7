import { useRef } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { ActivityIndicator, hapticImpactIfEnabled, holdMillis, usePressAndHold } from '#ui_kit';
import type { CameraCaptureState } from './CameraCaptureState';

/** A tap takes a photo; a video lasts as long as the finger stays, or the space bar is held. */
export function CameraShutterButton({ state }: { readonly state: CameraCaptureState }) {
  const phase = state.phase.value;
  const isRecording = phase === 'recording';
  const spaceTimer = useRef(0);
  const startVideo = () => {
    hapticImpactIfEnabled();
    state.startVideo();
  };
  const press = usePressAndHold(startVideo);
  const release = () => {
    press.onPointerUp();
    clearTimeout(spaceTimer.current);
    if (state.phase.peek() === 'recording') void state.stopVideo();
  };
  return (
    <button
      type="button"
      class="camera-shutter"
      aria-label={allTexts.value.cameraShutter}
      data-recording={isRecording}
      disabled={phase !== 'ready' && !isRecording}
      {...press}
      // The finger may leave the button while it holds it.
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId);
        press.onPointerDown(event);
      }}
      onPointerMove={() => {}}
      onPointerUp={release}
      onPointerCancel={release}
      onContextMenu={(event) => event.preventDefault()} // Nobody would end that video.
      onKeyDown={(event) => {
        if (event.key === ' ' && !event.repeat) spaceTimer.current = window.setTimeout(startVideo, holdMillis);
      }}
      onKeyUp={(event) => {
        if (state.phase.peek() === 'recording') event.preventDefault(); // It would take a photo.
        release();
      }}
      onBlur={release}
      onClick={() => {
        if (isRecording) return;
        hapticImpactIfEnabled();
        void state.takePhoto();
      }}
    >
      <span class="camera-shutter-disc">{phase === 'busy' && <ActivityIndicator />}</span>
    </button>
  );
}
