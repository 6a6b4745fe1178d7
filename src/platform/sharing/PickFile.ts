export interface PickFileOptions {
  /** Endings and types as file inputs take them, such as "image/*" or ".ttf,.otf". */
  readonly accept: string;
  readonly isMultiple?: boolean;
}

/** Lets the user choose files of the device. */
export interface PickFile {
  /** Has to follow a tap at once. Empty when the user chose nothing. */
  pick(options: PickFileOptions): Promise<readonly File[]>;
}
