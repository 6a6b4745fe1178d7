import type { FileFolder } from '../files/FileFolder';

/** A folder of the user's own, outside the app. */
export interface PickedFolder {
  /** What the user knows it by. */
  readonly path: string;
  /** Finds it again after a restart. */
  readonly key: string;
}

/** Lets the app write into a folder that the user chose, and keeps the leave to do so. */
export interface ExportFolder {
  /** False where the system has no such thing. */
  readonly isAvailable: boolean;
  /** Has to follow a tap at once. Null when the user chose none. */
  pick(): Promise<PickedFolder | null>;
  /** Null when the leave is gone. Only right after a tap can the system ask the user for it again. */
  open(key: string, options: { readonly isAfterTap: boolean }): Promise<FileFolder | null>;
}
