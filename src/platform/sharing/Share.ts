export interface ShareContent {
  readonly text?: string;
  readonly subject?: string;
  readonly files?: readonly File[];
}

/** Hands content to other apps through the system's share sheet. */
export interface Share {
  /**
   * 'closed' when the user shared nothing after all; 'unavailable' also where the system shares, but nothing of this kind.
   * Fails when the system does.
   */
  share(content: ShareContent): Promise<'shared' | 'closed' | 'unavailable'>;
}
