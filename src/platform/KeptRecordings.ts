/** A recording that nobody finished, as far as it came. */
export interface KeptRecording<Details> {
  readonly id: string;
  readonly sound: Blob;
  /** What was told of it last. */
  readonly details: Details;
}

/** Recordings under way, piece by piece: what was said before the app was ended is there at its next start. */
export interface KeptRecordings<Details> {
  /** Gives what keeps the pieces of a new recording. */
  begin(): RecordingKeeper<Details>;
  /** Those of earlier runs of the app, the oldest first. */
  list(): Promise<readonly KeptRecording<Details>[]>;
  remove(id: string): Promise<void>;
}

export interface RecordingKeeper<Details> {
  keep(piece: Blob, details: Details): void;
  /** The recording is in its place, or not wanted. Pieces that still come are left out. */
  end(): Promise<void>;
}
