import type { OpenCamera } from '#platform';
import { Pressable } from '#ui_kit';
import type { CameraCaptureState } from './CameraCaptureState';
import { cameraZooms } from './cameraZooms';

interface CameraZoomSelectorProps {
  readonly state: CameraCaptureState;
  readonly camera: OpenCamera;
}

export function CameraZoomSelector({ state, camera }: CameraZoomSelectorProps) {
  const zooms = cameraZooms(camera);
  if (zooms.length < 2) return null;
  return (
    <div class="camera-zooms">
      {zooms.map(({ label, zoom }) => (
        <Pressable
          key={label}
          class="camera-zoom"
          aria-pressed={Math.abs(state.zoom.value - zoom) < 0.08}
          disabled={!state.isReady.value}
          onPress={() => void state.setZoom(zoom)}
        >
          {label}
        </Pressable>
      ))}
    </div>
  );
}
