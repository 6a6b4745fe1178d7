export type BlobFailureReason = 'network' | 'permission' | 'quota' | 'tooLarge' | 'missingLocal' | 'unknown';

export interface BlobTransferFailure {
  readonly reason: BlobFailureReason;
  /** In a row. */
  readonly attempts: number;
}

/** How the files of attachments stand between this device and the server. */
export interface BlobTransferState {
  /** What is under way; null between batches. */
  readonly batch: {
    readonly direction: 'uploading' | 'downloading';
    readonly hashes: readonly string[];
    readonly completed: number;
    /** Of the next one, from 0 to 1, where that is known. */
    readonly fraction?: number;
  } | null;
  readonly failedUploads: ReadonlyMap<string, BlobTransferFailure>;
  readonly failedDownloads: ReadonlyMap<string, BlobTransferFailure>;
  /** No device has sent them yet. */
  readonly awaited: ReadonlySet<string>;
}

export const BlobTransferState = {
  idle: { batch: null, failedUploads: new Map(), failedDownloads: new Map(), awaited: new Set() },
} as const satisfies Readonly<Record<string, BlobTransferState>>;
