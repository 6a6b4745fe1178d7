import { expect, test } from 'vitest';
import { loadTextPreview } from './loadTextPreview';

const limit = 262_144;

test.each([
  ['shows a file at the limit whole', ['a'.repeat(limit)], { text: 'a'.repeat(limit), isTruncated: false }],
  ['cuts one byte more', ['a'.repeat(limit + 1)], { text: 'a'.repeat(limit), isTruncated: true }],
  ['cuts no letter in two', [`${'a'.repeat(limit - 1)}é`], { text: 'a'.repeat(limit - 1), isTruncated: true }],
  ['marks what is no text', [new Uint8Array([104, 105, 255])], { text: 'hi\ufffd', isTruncated: false }],
])('a text preview %s', async (_, parts, content) => {
  expect(await loadTextPreview(new Blob(parts))).toEqual(content);
});
