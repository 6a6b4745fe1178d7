import { sharedKeys } from '#features/cards/core';
import type { Preferences } from '#platform';

const heightsKey = sharedKeys.stickyHeights;

/** A measured tile of the grid. It holds while its card is unchanged. */
interface StickyHeightEntry {
  readonly height: number;
  readonly updatedAtMicros: number;
  readonly measuredAtWidth: number;
}

/** By card id. One bad entry discards them all; the tiles are then measured anew. */
export function loadStickyHeights(preferences: Preferences): ReadonlyMap<string, StickyHeightEntry> {
  try {
    const heights: unknown = JSON.parse(preferences.getText(heightsKey) || '{}');
    return new Map(Object.entries(heights ?? {}).map(([id, entry]) => [id, heightEntry(entry)]));
  } catch {
    preferences.remove(heightsKey);
    return new Map();
  }
}

export function saveStickyHeights(preferences: Preferences, heights: ReadonlyMap<string, StickyHeightEntry>): void {
  preferences.setText(heightsKey, JSON.stringify(Object.fromEntries(heights)));
}

function heightEntry(value: Partial<StickyHeightEntry>): StickyHeightEntry {
  const { height = 0, updatedAtMicros, measuredAtWidth = 0 } = value;
  if (!(height > 0 && measuredAtWidth > 0) || !Number.isInteger(updatedAtMicros)) throw new TypeError('No tile height');
  return { height, updatedAtMicros: Number(updatedAtMicros), measuredAtWidth };
}
