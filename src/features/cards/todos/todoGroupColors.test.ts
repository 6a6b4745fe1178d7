import { expect, test } from 'vitest';
import { freeTodoGroupColor } from './todoGroupColors';

test.each([
  ['the next one', 2, [0, 1], 2],
  ['another one when a group has that already', 2, [0, 2, 11], 4],
  ['one from the beginning after the last', 7, [7, 0, null], 1],
  ['any when all are taken', 9, [0, 1, 2, 3, 4, 5, 6, 7], 1],
])('a new group gets %s', (_, from, taken, colorIndex) => {
  expect(freeTodoGroupColor(from, taken)).toBe(colorIndex);
});
