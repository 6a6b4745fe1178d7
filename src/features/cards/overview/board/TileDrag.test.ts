/*
 * Plays drags and key steps on small boards and compares the resulting order as text, such as "b1
 * c0 a0 d1": each id with its column, or the id alone where the view has one column. Both tables
 * start from tiles laid alternately left and right in the grid, so a and c share the first column,
 * b and d the second.
 */
import { expect, test } from 'vitest';
import type { OverviewView } from '#features/cards/core';
import { boardMeasures } from './boardMeasures';
import { layoutTiles } from './layoutTiles';
import { stepTile, TileDrag } from './TileDrag';

/**
 * Points are distances from where the drag began, not from the point before.
 */
type Way = readonly (readonly [x: number, y: number])[];

/** Tiles are 100 px wide and high, `t` is 300 px high. The grid lays every second one right. */
function carry(view: OverviewView, ids: string, id: string, way: Way): string | undefined {
  const measures = boardMeasures[view];
  const heightOf = (other: string) => (other === 't' ? 300 : 100);
  const layout = layoutTiles([...ids], measures, heightOf, (other) => ids.indexOf(other) % 2);
  const drag = new TileDrag();
  // With a width of 100 and the grid's gap of 14, an x of 114 is exactly one column.
  drag.start(id, [...ids], layout, measures, 100);
  for (const [x, y] of way) drag.moveTo({ x, y });
  const dropped = drag.drop();
  // A drop that changes nothing gives null, which turns into undefined here.
  return dropped?.ids.map((other) => `${other}${dropped.columns.get(other) ?? ''}`).join(' ');
}

// In the first row a moves down by 70, so its lower edge is at 170, past the middle of c at 164.
// It lands behind c, and in the common order right after it: b c a d. With d carried above the
// grid, it goes just before b and not to the very front, as that is nearest to its old place.
test.each<[string, OverviewView, string, string, Way, string | undefined]>([
  ['down its column', 'masonry', 'abcd', 'a', [[0, 70]], 'b1 c0 a0 d1'],
  ['a little, and dropped in place', 'masonry', 'abcd', 'a', [[20, 30]], undefined],
  [
    'there and back',
    'masonry',
    'abcd',
    'a',
    [
      [0, 110],
      [0, 0],
    ],
    undefined,
  ],
  ['across the middle, above its neighbour', 'masonry', 'abcd', 'a', [[114, -5]], 'a1 b1 c0 d1'],
  ['below all of the other column', 'masonry', 'abcd', 'c', [[114, 110]], 'a0 b1 d1 c1'],
  ['above the grid', 'masonry', 'abcd', 'd', [[0, -300]], 'a0 d1 b1 c0'],
  ['although it is much higher than its neighbour', 'masonry', 'tbcd', 't', [[0, 30]], undefined],
  ['past two rows', 'card', 'abcd', 'a', [[0, 190]], 'b c a d'],
  ['to the end', 'chats', 'abcd', 'b', [[40, 900]], 'a c d b'],
  ['up to the front', 'list', 'abcd', 'd', [[0, -330]], 'd a b c'],
])('a tile is carried %s (%s)', (_, view, ids, id, way, expected) => {
  expect(carry(view, ids, id, way)).toBe(expected);
});

// At the end of a column the step leads into the other one: b goes up to the top of the first, c
// down to the bottom of the second. Before the first and after the last column nothing is left.
test.each<[OverviewView, string, 1 | -1, string | undefined]>([
  ['masonry', 'a', 1, 'b1 c0 a0 d1'],
  ['masonry', 'd', -1, 'a0 d1 b1 c0'],
  ['masonry', 'b', -1, 'b0 a0 c0 d1'],
  ['masonry', 'c', 1, 'a0 b1 d1 c1'],
  ['masonry', 'a', -1, undefined],
  ['masonry', 'd', 1, undefined],
  ['list', 'b', 1, 'a c b d'],
  ['list', 'd', 1, undefined],
])('in the view "%s" a key takes tile %s past its neighbour (%i)', (view, id, step, expected) => {
  const ids = [...'abcd'];
  const layout = layoutTiles(
    ids,
    boardMeasures[view],
    () => 100,
    (other) => ids.indexOf(other) % 2,
  );
  const stepped = stepTile(id, ids, layout, step, boardMeasures[view]);
  expect(stepped?.ids.map((other) => `${other}${stepped.columns.get(other) ?? ''}`).join(' ')).toBe(expected);
});
