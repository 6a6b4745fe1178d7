import { expect, test } from 'vitest';
import { newCardMessage } from '#features/cards/core';
import { droppedPosition } from './dropEntry';

const items = (letters: string) =>
  [...letters].map((id) => newCardMessage({ threadId: 't', id }, { micros: 1, isUtc: false }));

test.each([
  ['between two shown rows, right after the first', 'apqb', 'ab', 1, 1],
  ['at the top, before the first shown row', 'pab', 'ab', 0, 1],
  ['at the end, after the last shown row', 'abp', 'ab', 2, 2],
  ['past the end', 'abp', 'ab', 9, 2],
  ['in an empty section nowhere', 'ab', '', 0, null],
])('an entry is dropped %s', (_, others, shown, index, position) => {
  expect(droppedPosition(items(others), items(shown), index)).toBe(position);
});
