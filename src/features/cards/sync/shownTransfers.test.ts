import { afterEach, expect, test } from 'vitest';
import { BlobTransferState } from './BlobTransferState';
import { missingFileText, shownTransfers, transferFiles } from './shownTransfers';

const { idle } = BlobTransferState;
afterEach(() => {
  transferFiles.value = null;
  shownTransfers.value = idle;
});

test.each<[string, Partial<BlobTransferState>]>([
  ['Attachment is not downloaded', {}],
  ['Attachment is not downloaded', { batch: { direction: 'uploading', hashes: ['a'], completed: 0 } }],
  ['Downloading file', { batch: { direction: 'downloading', hashes: ['a'], completed: 0 }, awaited: new Set(['a']) }],
  ['Download failed', { failedDownloads: new Map([['a', { reason: 'network', attempts: 1 }]]) }],
  ['Waiting for source device', { awaited: new Set(['a']) }],
])('a missing photo says "%s"', (text, transfers) => {
  shownTransfers.value = { ...idle, ...transfers };
  expect(missingFileText('a')).toBe(text);
  expect(missingFileText('other')).toBe('Attachment is not downloaded');
});

test.each<[string, Partial<BlobTransferState>]>([
  ['Tap to download', {}],
  ['Tap to retry', { failedDownloads: new Map([['a', { reason: 'network', attempts: 1 }]]) }],
])('where a missing photo can be fetched, it says "%s"', (text, transfers) => {
  transferFiles.value = async () => {};
  shownTransfers.value = { ...idle, ...transfers };
  expect(missingFileText('a')).toBe(text);
});
