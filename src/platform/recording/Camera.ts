export type CameraFacing = 'front' | 'back';
/** `torch` shines all the time, `auto` when a photo needs it. */
export type CameraFlash = 'off' | 'torch' | 'auto';

/** A camera whose picture is seen. */
export interface OpenCamera {
  readonly facing: CameraFacing;
  readonly canFlip: boolean;
  readonly hasFlash: boolean;
  readonly zoomRange: { readonly minimum: number; readonly maximum: number };
  showIn(view: HTMLVideoElement): void;
  setZoom(zoom: number): Promise<void>;
  setFlash(flash: CameraFlash): Promise<void>;
  /** Takes parts of width and height, each from 0 to 1. */
  focusAt(x: number, y: number): Promise<void>;
  takePhoto(): Promise<Blob>;
  /** Called when the system takes the camera away, for example while another app is in front. */
  onLost: () => void;
  startVideo(options: VideoOptions): VideoRecording;
}

export interface VideoOptions {
  /** The video ends by itself before it gets larger. */
  readonly mostBytes: number;
  /** What came since the last piece; all together are the video, also when it never finishes. */
  readonly onPiece: (piece: Blob) => void;
  readonly onEnded: () => void;
}

export interface VideoRecording {
  /** Gives the video as the type that it is. */
  finish(): Promise<Blob>;
}

export interface Camera {
  /**
   * Asks for the camera when needed, and for the microphone, without which videos are silent. Null when the user refuses
   * the camera. The signal lets go of both, also when the user allows them only later.
   */
  open(facing: CameraFacing, signal: AbortSignal): Promise<OpenCamera | null>;
}
