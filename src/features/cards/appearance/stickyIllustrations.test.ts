import { expect, test } from 'vitest';
import { AppColorPalette, themeColors } from '#ui_kit/theme';
import { builtinBackgroundIdOf, normalizeStickyIllustrationId, stickyIllustrationIds } from './stickyIllustrations';

test.each([
  [' books ', 'books'],
  ['Books', null],
  ['none', null],
  ['constructor', null],
  ['', null],
  [null, null],
])('the illustration id %j names %j', (id, known) => {
  expect(normalizeStickyIllustrationId(id)).toBe(known);
});

test.each([
  ['builtin:chat_background: food ', 'food'],
  ['builtin:sticky_background:none', 'none'],
  ['builtin:sticky_background:', null],
  ['cards/blobs/sha256/food', null],
])('the stored background %j names the built-in picture %j', (reference, id) => {
  expect(builtinBackgroundIdOf(reference)).toBe(id);
});

test('every illustration has a ground in the theme', () => {
  const colors = themeColors(AppColorPalette.parse(null), 'light');
  expect(stickyIllustrationIds.filter((id) => !colors[`illustration-${id}`])).toEqual([]);
});
