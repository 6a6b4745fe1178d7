export type BlobFailureReason = 'network' | 'permission' | 'quota' | 'tooLarge' | 'missingLocal' | 'unknown';

export interface BlobTransferFailure {
  readonly reason: BlobFailureReason;
  /** In a row. */
  readonly attempts: number;
}

export interface BlobTransferBatch {
  readonly direction: 'uploading' | 'downloading';
  readonly total: number;
  /** The first one is on its way, the others follow. */
  readonly left: readonly string[];
  /** How much of the first one is done, from 0 to 1, where that is known. */
  readonly fraction: number | null;
}

/** How the files of attachments stand between this device and the server. */
export interface BlobTransferState {
  /** All that is under way, the latest first. */
  readonly batches: readonly BlobTransferBatch[];
  readonly failedUploads: ReadonlyMap<string, BlobTransferFailure>;
  readonly failedDownloads: ReadonlyMap<string, BlobTransferFailure>;
  /** No device has sent them yet. */
  readonly awaited: ReadonlySet<string>;
}

export const BlobTransferState = {
  idle: { batches: [], failedUploads: new Map(), failedDownloads: new Map(), awaited: new Set() },
} as const satisfies Readonly<Record<string, BlobTransferState>>;
