import { expect, test } from 'vitest';
import type { CardImageAttachment } from '#features/cards/core';
import { pictureFile } from './pictureFile';

const [small, full] = ['a'.repeat(64), 'b'.repeat(64)];
const photo = {
  type: 'image',
  blobHash: full,
  thumbnailHash: small,
  thumbnailWidth: 512,
  thumbnailHeight: 384,
  mimeType: 'image/jpeg',
} as CardImageAttachment;

test.each([
  ['the thumbnail where it is sharp enough', photo, [small, full], 522, small],
  ['the full picture where the thumbnail would be blurred', photo, [small, full], 600, full],
  ['the thumbnail while the full picture is elsewhere', photo, [small], 600, small],
  ['the full picture while the thumbnail is elsewhere', photo, [full], 100, full],
  ['the thumbnail of what browsers cannot show', { ...photo, mimeType: 'image/heic' }, [small, full], 600, small],
  ['the better one when none is known to be here', photo, [], 100, small],
  ['nothing when the names are no hashes', { ...photo, thumbnailHash: '../x', blobHash: 'y' }, ['../x'], 100, null],
  ['no video in place of its first frame', { ...photo, type: 'video' as const, durationMs: 1 }, [full], 100, small],
])('shows %s', (_, attachment, present, pixels, shown) => {
  expect(pictureFile(attachment, { has: (hash) => present.some((other) => other === hash) }, pixels)).toBe(shown);
});
