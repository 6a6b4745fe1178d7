/*
 * Checks that heights survive saving and loading, and that one invalid entry empties the whole
 * store.
 */
import { expect, test } from 'vitest';
import { openMemorySql, PreferencesTable } from '#platform';
import { loadStickyHeights, saveStickyHeights } from './overviewPreferences';

test('one bad tile height discards all of them', async () => {
  const preferences = new PreferencesTable(await openMemorySql());
  const heights = new Map([['c1', { height: 120.5, updatedAtMicros: 7, measuredAtWidth: 180 }]]);
  saveStickyHeights(preferences, heights);
  expect(loadStickyHeights(preferences)).toEqual(heights);
  // A height of 0 is written without complaint; loading rejects it, drops the valid c1 as well and
  // removes the key.
  saveStickyHeights(
    preferences,
    new Map([...heights, ['c2', { height: 0, updatedAtMicros: 7, measuredAtWidth: 180 }]]),
  );
  expect(loadStickyHeights(preferences).size).toBe(0);
  expect(preferences.has('cards_overview_sticky_heights_v1')).toBe(false);
});
