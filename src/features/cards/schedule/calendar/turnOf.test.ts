/*
 * Hands made-up finger trails to turnOf and checks the direction, near the limits of speed,
 * distance and rest.
 */
import { expect, test } from 'vitest';
import { turnOf } from './turnOf';

/** A finger that moves evenly, told of every 10 ms. */
const evenly = (speed: number, distance: number) => {
  // 26 px at 260 px a second take 100 ms, which makes 10 steps and 11 points.
  const count = Math.ceil((Math.abs(distance) / speed) * 100);
  return Array.from({ length: count + 1 }, (_, step) => ({ x: (distance * step) / count, time: step * 10 }));
};

test.each([
  ['a fling to the left', evenly(260, -26), 0, 1],
  ['a fling to the right', evenly(260, 26), 0, -1],
  ['a little slower', evenly(259, -25.9), 0, 0],
  ['slow, but over half of the width', evenly(100, -160), 0, 1],
  ['far, and back with a fling at last', [...evenly(500, -200), { x: -195, time: 410 }, { x: -150, time: 510 }], 0, -1],
  ['a fling that rests before it lets go', evenly(500, -100), 101, 0],
  ['nothing', [{ x: 0, time: 0 }], 0, 0],
])('%s', (_, trail, rest, turn) => {
  // The width is 300, so without a fling a finger has to move more than 150 px.
  expect(turnOf(trail, (trail.at(-1)?.time ?? 0) + rest, 300)).toBe(turn);
});
