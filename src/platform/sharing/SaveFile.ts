/** Gives the user a copy of a file outside the app. */
export interface SaveFile {
  /** 'started' where the browser does not tell how it ends; 'closed' when the user changed their mind. */
  save(content: Blob, fileName: string): Promise<'saved' | 'started' | 'closed'>;
}
