import { signal } from '@preact/signals';
import { texts } from '#l10n';
import { type BlobTransferFailure, BlobTransferState } from './BlobTransferState';

/** Everything that shows a file follows it; there is one store, and so one state of its files. */
export const shownTransfers = signal<BlobTransferState>(BlobTransferState.idle);

/** Sends and fetches files as soon as the user asks for it; null while notes are not synchronised. */
export const transferFiles = signal<((hashes: readonly string[]) => Promise<void>) | null>(null);

/** How the files of one attachment stand between this device and the server. */
export interface ShownTransfer {
  readonly stage: 'uploading' | 'downloading' | 'uploadFailed' | 'downloadFailed' | 'awaited';
  /** How much of what is under way is done, from 0 to 1; null when that cannot be told. */
  readonly part: number | null;
  readonly failure: BlobTransferFailure | null;
}

/** Null when there is nothing to tell. */
export function transferOf(hashes: readonly string[]): ShownTransfer | null {
  const { batch, awaited, failedUploads, failedDownloads } = shownTransfers.value;
  if (batch && hashes.some((hash) => batch.hashes.includes(hash))) {
    const part = batch.hashes.length > 1 ? batch.completed / batch.hashes.length : null;
    return { stage: batch.direction, part, failure: null };
  }
  const failureIn = (failures: typeof failedUploads) => hashes.map((hash) => failures.get(hash)).find(Boolean) ?? null;
  const upload = failureIn(failedUploads);
  if (upload) return { stage: 'uploadFailed', part: null, failure: upload };
  const download = failureIn(failedDownloads);
  if (download) return { stage: 'downloadFailed', part: null, failure: download };
  return hashes.some((hash) => awaited.has(hash)) ? { stage: 'awaited', part: null, failure: null } : null;
}

/** Why a file is not on this device, or what a tap does about it. */
export function missingFileText(hash: string | null): string {
  const t = texts.value;
  const stage = hash === null ? null : transferOf([hash])?.stage;
  const canFetch = hash !== null && transferFiles.value !== null;
  if (stage === 'downloading') return t.downloadingFile;
  if (stage === 'downloadFailed') return canFetch ? t.tapToRetry : t.downloadFailed;
  if (stage === 'awaited') return t.waitingForSourceDevice;
  return canFetch ? t.tapToDownload : t.attachmentNotDownloaded;
}
