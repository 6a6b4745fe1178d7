/*
 * Computes tile positions from ids and heights alone, without the page, so tiles that are not
 * drawn have places too.
 */
import type { BoardColumns } from './boardMeasures';

export interface TilePlace {
  readonly column: number;
  readonly top: number;
  readonly height: number;
}

export interface TileLayout {
  readonly places: ReadonlyMap<string, TilePlace>;
  readonly height: number;
}

/** Stacks tiles in columns. One without a column of its own goes where the board is shortest. */
export function layoutTiles(
  ids: readonly string[],
  { columns, gap }: BoardColumns,
  heightOf: (id: string) => number,
  columnOf: (id: string) => number | undefined,
): TileLayout {
  // Where the next tile of each column would start, gap included.
  const ends = Array.from({ length: columns }, () => 0);
  const places = new Map<string, TilePlace>();
  for (const id of ids) {
    const chosen = columnOf(id);
    // Among equally short columns the first one wins.
    const column = chosen !== undefined && chosen < columns ? chosen : ends.indexOf(Math.min(...ends));
    const place = { column, top: ends[column] ?? 0, height: heightOf(id) };
    places.set(id, place);
    ends[column] = place.top + place.height + gap;
  }
  // Takes off the gap below the last tile; without tiles this would be negative, hence the zero.
  return { places, height: Math.max(0, Math.max(...ends) - gap) };
}
