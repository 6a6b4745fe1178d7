import { expect, test } from 'vitest';
import { sortTarget } from './sortTarget';

test.each([
  ['before a middle', 38.9, 2, 0],
  ['exactly on a middle', 39, 2, 1],
  ['above the list', -5, 2, 0],
  ['below the last middle', 130, 2, 2],
  ['over a row that moved down for it', 126, 0, 0],
  ['past the middle of that row', 127, 0, 1],
])('a leading edge %s', (_, leadingEdge, current, target) => {
  expect(sortTarget([78, 78], 10, { height: 78, leadingEdge }, current)).toBe(target);
});
