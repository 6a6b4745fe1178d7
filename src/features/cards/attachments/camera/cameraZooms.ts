import type { OpenCamera } from '#platform';

interface CameraZoom {
  readonly label: string;
  readonly zoom: number;
}

/** The steps that the camera reaches; its smallest zoom is what the user knows as 1x. */
export function cameraZooms({ facing, zoomRange }: Pick<OpenCamera, 'facing' | 'zoomRange'>): readonly CameraZoom[] {
  const base = zoomRange.minimum > 0 ? zoomRange.minimum : 1;
  const steps = facing === 'front' ? [1] : [1, 1.5, 2, 3, 5];
  return steps
    .filter((step) => step === 1 || zoomRange.maximum / base >= step - 0.05)
    .map((step) => ({ label: step === 1 ? '1x' : String(step), zoom: base * step }));
}
