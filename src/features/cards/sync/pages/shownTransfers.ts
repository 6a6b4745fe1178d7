import { signal } from '@preact/signals';
import { texts } from '#l10n';
import { type BlobTransferBatch, type BlobTransferFailure, BlobTransferState } from '../transfers/BlobTransferState';
import { LatestFirst } from '../transfers/LatestFirst';

/** Everything that shows a file follows it; there is one store, and so one state of its files. */
export const shownTransfers = signal<BlobTransferState>(BlobTransferState.idle);

/** Sends and fetches files as soon as the user asks for it; null while notes are not synchronised. */
export const transferFiles = signal<((hashes: readonly string[]) => Promise<void>) | null>(null);

const seen = new LatestFirst(1);

/** A file that the user looks for comes before all others that are on their way, but never before one that was tapped. */
export function fetchSeen(hash: string): void {
  void seen.run(async () => {
    const isAsked = asked.peek().some((others) => others.includes(hash));
    if (!isAsked && transferOf([hash])?.stage === 'downloading') await transferFiles.peek()?.([hash]);
  });
}

/** From the tap on, until it was tried. */
const asked = signal<readonly (readonly string[])[]>([]);

/** Shows at once that these are on their way. */
export function showAsked(hashes: readonly string[], transfer: Promise<void>): Promise<void> {
  asked.value = [...asked.value, hashes];
  return transfer.finally(() => {
    asked.value = asked.value.filter((others) => others !== hashes);
  });
}

/** How the files of one attachment stand between this device and the server. */
export interface ShownTransfer {
  readonly stage: 'uploading' | 'downloading' | 'uploadFailed' | 'downloadFailed' | 'awaited';
  /** How much is done, from 0 to 1; null when that cannot be told. */
  readonly part: number | null;
  readonly failure: BlobTransferFailure | null;
}

/** Null when there is nothing to tell. */
export function transferOf(hashes: readonly string[]): ShownTransfer | null {
  const { batches, awaited, failedUploads, failedDownloads } = shownTransfers.value;
  const among = (others: readonly string[]) => hashes.some((hash) => others.includes(hash));
  const batch = batches.find(({ left }) => among(left));
  if (batch) return { stage: batch.direction, part: partOf(batch, hashes), failure: null };
  const failureIn = (failures: typeof failedUploads) => hashes.map((hash) => failures.get(hash)).find(Boolean) ?? null;
  const upload = failureIn(failedUploads);
  if (asked.value.some(among)) return { stage: upload ? 'uploading' : 'downloading', part: null, failure: null };
  if (upload) return { stage: 'uploadFailed', part: null, failure: upload };
  const download = failureIn(failedDownloads);
  if (download) return { stage: 'downloadFailed', part: null, failure: download };
  return hashes.some((hash) => awaited.has(hash)) ? { stage: 'awaited', part: null, failure: null } : null;
}

/** Of the file itself while it comes; of one that waits for its turn, how far all of them are. */
function partOf({ total, left, fraction }: BlobTransferBatch, hashes: readonly string[]): number | null {
  if (fraction !== null && hashes.includes(left[0] ?? '')) return fraction;
  return total > 1 ? (total - left.length + (fraction ?? 0)) / total : null;
}

/** Why a file is not on this device, or what a tap does about it. */
export function missingFileText(hash: string | null): string {
  const t = texts.value;
  const { stage, part } = (hash !== null && transferOf([hash])) || {};
  const canFetch = hash !== null && transferFiles.value !== null;
  if (stage === 'downloading') return withPercentage(t.downloadingFile, part ?? null);
  if (stage === 'downloadFailed') return canFetch ? t.tapToRetry : t.downloadFailed;
  if (stage === 'awaited') return t.waitingForSourceDevice;
  return canFetch ? t.tapToDownload : t.attachmentNotDownloaded;
}

export function withPercentage(text: string, part: number | null): string {
  return part === null ? text : `${text} · ${Math.round(part * 100)}%`;
}
