import { afterEach, expect, test } from 'vitest';
import { BlobTransferState } from './BlobTransferState';
import { missingFileText, shownTransfers } from './shownTransfers';

const { idle } = BlobTransferState;
afterEach(() => {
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
