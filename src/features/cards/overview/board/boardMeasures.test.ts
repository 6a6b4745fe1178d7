/*
 * Checks columns and line length for several screens and letter sizes.
 */
import { expect, test } from 'vitest';
import type { OverviewView } from '#features/cards/core';
import { boardMeasuresAt } from './boardMeasures';

// First row: (390 - 32 - 14) / 2 = 172 per tile, less 32 and 22 leaves 118, and 118 / 7 rounds
// down to 16.
test.each<[string, OverviewView, number, number, number, number]>([
  ['a phone', 'masonry', 390, 1, 2, 16],
  ['a phone with letters of double size', 'masonry', 390, 2, 1, 20],
  ['a tablet', 'masonry', 1024, 1, 2, 62],
  ['wide cards on a phone', 'card', 390, 1, 1, 43],
  ['wide cards on a tablet', 'card', 1024, 1, 1, 134],
])('%s', (_, view, width, scale, columns, lineLength) => {
  expect(boardMeasuresAt(view, width, scale)).toMatchObject({ columns, lineLength });
});
