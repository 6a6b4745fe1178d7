/** A recording or photo that has not come to its place, as far as it came. */
export interface KeptRecording<Details> {
  readonly id: string;
  readonly content: Blob;
  /** What was told of it last. */
  readonly details: Details;
}

/** What is recorded or photographed, piece by piece: what there was before the app was ended is there at its next start. */
export interface KeptRecordings<Details> {
  /** Gives what keeps the pieces of a new recording. */
  begin(): RecordingKeeper<Details>;
  /** Those of earlier runs of the app, the oldest first. */
  list(): Promise<readonly KeptRecording<Details>[]>;
  remove(id: string): Promise<void>;
}

export interface RecordingKeeper<Details> {
  keep(piece: Blob, details: Details): void;
  /** Whether all pieces so far are on the device. A full one takes none. */
  hasAll(): Promise<boolean>;
  /** The recording is in its place, or not wanted. Pieces that still come are left out. */
  end(): Promise<void>;
}
