/** Gives the user a copy of a file outside the app. */
export interface SaveFile {
  save(content: Blob, fileName: string): void;
}
