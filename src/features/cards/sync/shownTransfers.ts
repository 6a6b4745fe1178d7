import { signal } from '@preact/signals';
import { texts } from '#l10n';
import { BlobTransferState } from './BlobTransferState';

/** Everything that shows a file follows it; there is one store, and so one state of its files. */
export const shownTransfers = signal<BlobTransferState>(BlobTransferState.idle);

/** Why a file is not on this device. */
export function missingFileText(hash: string | null): string {
  const t = texts.value;
  const { batch, awaited, failedDownloads } = shownTransfers.value;
  if (hash === null) return t.attachmentNotDownloaded;
  if (batch?.direction === 'downloading' && batch.hashes.includes(hash)) return t.downloadingFile;
  if (failedDownloads.has(hash)) return t.downloadFailed;
  return awaited.has(hash) ? t.waitingForSourceDevice : t.attachmentNotDownloaded;
}
