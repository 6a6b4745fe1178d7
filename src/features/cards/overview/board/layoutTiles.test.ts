/*
 * Checks where tiles land and how high the board gets, written as id, column and top, so "c0:114"
 * is c in the first column at 114.
 */
import { expect, test } from 'vitest';
import { layoutTiles } from './layoutTiles';

const heights: Readonly<Record<string, number>> = { a: 100, b: 100, c: 50, d: 300 };

// The second row ends at 314 + 100 = 414, as the longer column decides. In the third, column 1
// does not exist on a board of one column, so the choice is ignored.
test.each<[string, string, Readonly<Record<string, number>>, 1 | 2, string, number]>([
  ['equal columns fill from the first', 'abc', {}, 2, 'a0:0 b1:0 c0:114', 164],
  ['a chosen column holds, however long it is', 'dab', { d: 1, a: 1 }, 2, 'd1:0 a1:314 b0:0', 414],
  ['one column takes everything', 'abc', { b: 1 }, 1, 'a0:0 b0:114 c0:228', 278],
  ['one tile has no gap below it', 'a', {}, 2, 'a0:0', 100],
  ['no tiles take no room', '', {}, 2, '', 0],
])('%s', (_, ids, chosen, columns, expected, height) => {
  const layout = layoutTiles(
    [...ids],
    { columns, gap: 14 },
    (id) => heights[id] ?? 0,
    (id) => chosen[id],
  );
  expect([...layout.places].map(([id, { column, top }]) => `${id}${column}:${top}`).join(' ')).toBe(expected);
  expect(layout.height).toBe(height);
});
