/** The microphone while it records. */
export interface SoundRecording {
  /** How loud it is now, in decibels; 0 is the loudest. */
  level(): number;
  /** Gives what was recorded, as the type that it is, and lets go of the microphone. */
  finish(): Promise<Blob>;
}

export interface RecordingOptions {
  /** The recording ends by itself before it gets larger. */
  readonly mostBytes: number;
  /** Lets go of the microphone, also when the user allows it only later. */
  readonly signal: AbortSignal;
  /** Other apps and a dark screen can take the microphone away for a while; nothing is recorded then. */
  readonly onInterrupted: (isInterrupted: boolean) => void;
  /** What came since the last piece; all together are the recording, also when it never finishes. */
  readonly onPiece: (piece: Blob) => void;
  /** The recording ended by itself; `finish` gives it. */
  readonly onEnded: () => void;
}

export interface Recorder {
  /** Asks for the microphone when needed. Null when the user refuses it. */
  start(options: RecordingOptions): Promise<SoundRecording | null>;
}
