import { expect, test } from 'vitest';
import { CardAttachment } from './CardAttachment';

const digest = 'cd'.repeat(32);

test.each([
  [
    'an image',
    { type: 'image', localPath: '/a', blobHash: digest },
    { type: 'image', localPath: '/a', blobHash: digest, syncFileId: digest },
    { type: 'image', blobHash: digest },
  ],
  [
    'a recording with odd bars and an empty transcript',
    { type: 'voice', waveform: [0.1, 'x', 2, null], transcript: '  ', syncFileId: 's' },
    { type: 'voice', waveform: [0.1, 2], syncFileId: 's' },
    { type: 'voice', waveform: [0.1, 2], syncFileId: 's' },
  ],
  [
    'a link without address',
    { type: 'link', title: 'T', fetchedAt: 'some day' },
    { type: 'link', url: '', title: 'T' },
    { type: 'link', url: '', title: 'T' },
  ],
  [
    'a place',
    { type: 'location', latitude: 1.5, longitude: 2, snapshotPath: '/map' },
    { type: 'location', latitude: 1.5, longitude: 2, snapshotPath: '/map' },
    { type: 'location', latitude: 1.5, longitude: 2 },
  ],
])('%s has a stored and a portable form', (_, json, stored, portable) => {
  const attachment = CardAttachment.fromJson(json) as CardAttachment;
  expect(CardAttachment.toStoredJson(attachment)).toEqual(stored);
  expect(CardAttachment.toPortableJson(attachment)).toEqual(portable);
});

test.each([
  ['../invoice\u202egpj.exe', 'invoicegpj.exe'],
  ['می\u200cخواهم (2).pdf', 'می\u200cخواهم (2).pdf'],
])('the file %s from elsewhere is shown with the ending that it has', (fileName, shown) => {
  expect(CardAttachment.fromJson({ type: 'file', fileName })).toMatchObject({ fileName: shown });
});
