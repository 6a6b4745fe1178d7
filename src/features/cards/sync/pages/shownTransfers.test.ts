import { afterEach, expect, test } from 'vitest';
import { BlobTransferState } from '../transfers/BlobTransferState';
import { missingFileText, showAsked, shownTransfers, transferFiles, transferOf } from './shownTransfers';

const { idle } = BlobTransferState;
const downloading = { direction: 'downloading', total: 4, left: ['a', 'b'], fraction: 0.5 } as const;
afterEach(() => {
  transferFiles.value = null;
  shownTransfers.value = idle;
});

test.each<[string, Partial<BlobTransferState>]>([
  ['Attachment is not on this device', {}],
  ['Attachment is not on this device', { batches: [{ ...downloading, direction: 'uploading' }] }],
  [
    'Downloading file',
    { batches: [{ ...downloading, total: 1, left: ['a'], fraction: null }], awaited: new Set(['a']) },
  ],
  ['Downloading file · 50%', { batches: [downloading] }],
  ['Download failed', { failedDownloads: new Map([['a', { reason: 'network', attempts: 1 }]]) }],
  ['Waiting for source device', { awaited: new Set(['a']) }],
])('a missing photo says "%s"', (text, transfers) => {
  shownTransfers.value = { ...idle, ...transfers };
  expect(missingFileText('a')).toBe(text);
  expect(missingFileText('other')).toBe('Attachment is not on this device');
});

test.each<[string, Partial<BlobTransferState>]>([
  ['Tap to download', {}],
  ['Tap to retry', { failedDownloads: new Map([['a', { reason: 'network', attempts: 1 }]]) }],
])('where a missing photo can be fetched, it says "%s"', (text, transfers) => {
  transferFiles.value = async () => {};
  shownTransfers.value = { ...idle, ...transfers };
  expect(missingFileText('a')).toBe(text);
});

test('a file that waits for its turn tells how far all are, and one that has come nothing any more', () => {
  shownTransfers.value = { ...idle, batches: [downloading] };
  expect(transferOf(['b'])).toEqual({ stage: 'downloading', part: 0.625, failure: null });
  expect(transferOf(['came before'])).toBeNull();
});

test('what the user asks for is shown as on its way from the tap on, until it was tried', async () => {
  const failure = { reason: 'network', attempts: 1 } as const;
  shownTransfers.value = { ...idle, failedUploads: new Map([['b', failure]]), awaited: new Set(['a']) };
  let end = () => {};
  const tried = showAsked(['a', 'b'], new Promise((resolve) => (end = resolve)));
  expect([transferOf(['a'])?.stage, transferOf(['b'])?.stage]).toEqual(['downloading', 'uploading']);
  end();
  await tried;
  expect([transferOf(['a'])?.stage, transferOf(['b'])?.stage]).toEqual(['awaited', 'uploadFailed']);
});
