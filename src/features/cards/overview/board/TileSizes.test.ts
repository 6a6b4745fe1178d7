/*
 * Checks when stored tile heights are kept and when they are dropped.
 */
import { expect, test } from 'vitest';
import { openMemorySql, PreferencesTable } from '#platform';
import { saveStickyHeights } from './overviewPreferences';
import { TileSizes } from './TileSizes';

test('heights hold until the board has another width', async () => {
  const preferences = new PreferencesTable(await openMemorySql());
  const entry = { height: 300, updatedAtMicros: 1, measuredAtWidth: 358 };
  saveStickyHeights(
    preferences,
    new Map([
      ['a', entry],
      ['b', entry],
    ]),
  );
  const sizes = new TileSizes(preferences, () => []);
  // Half a pixel more than 358 is within the tolerance of one.
  expect(sizes.measure('masonry', new Map([['a', 300]]), 358.5)).toBe(false);
  expect(sizes.heightOf('masonry', 'b')).toBe(300);
  expect(sizes.measure('masonry', new Map([['a', 120]]), 812)).toBe(true);
  // The new width cleared all heights, so b gets the average of the tiles just measured, here 120.
  expect(sizes.heightOf('masonry', 'b')).toBe(120);
});
