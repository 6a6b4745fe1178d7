import { signal } from '@preact/signals';
import { type Point, sortTarget } from '#ui_kit/lists';
import type { TileLayout, TilePlace } from './layoutTiles';
import type { BoardMeasures } from './overviewViews';

/** The order of a section's cards and the column of each. */
export interface TileArrangement {
  readonly ids: readonly string[];
  readonly columns: ReadonlyMap<string, number>;
}

interface Carrying {
  readonly id: string;
  readonly start: TileArrangement;
  readonly layout: TileLayout;
  /** The carried tile's place at the start; the finger's way is measured from there. */
  readonly place: TilePlace;
  readonly measures: BoardMeasures;
  /** From one column to the next. */
  readonly columnStep: number;
  lastY: number;
}

/** One tile that is carried across its board, while the others make room. */
export class TileDrag {
  /** What the board shows meanwhile. */
  readonly arrangement = signal<TileArrangement | null>(null);
  private carrying: Carrying | null = null;

  start(id: string, ids: readonly string[], layout: TileLayout, measures: BoardMeasures, tileWidth: number): void {
    const place = layout.places.get(id);
    if (!place) return;
    const start = { ids, columns: new Map([...layout.places].map(([other, { column }]) => [other, column])) };
    this.carrying = { id, start, layout, place, measures, columnStep: tileWidth + measures.gap, lastY: 0 };
    this.arrangement.value = start;
  }

  /** Takes the whole way since the start; `x` grows towards the second column. */
  moveTo({ x, y }: Point): void {
    const { carrying } = this;
    const shown = this.arrangement.value;
    if (!carrying || !shown) return;
    const { id, start, layout, place, measures } = carrying;
    const column = Math.min(measures.columns - 1, Math.max(0, Math.round(place.column + x / carrying.columnStep)));
    const others = start.ids.filter((other) => other !== id);
    const inColumn = others.filter((other) => start.columns.get(other) === column);
    const gapAt = shown.ids.filter((other) => shown.columns.get(other) === column).indexOf(id);

    // In its column the edge that goes ahead decides; a column that it enters has no gap yet, there its middle does.
    const edge = gapAt < 0 ? 0.5 : Number(y >= carrying.lastY);
    carrying.lastY = y;
    const heights = inColumn.map((other) => layout.places.get(other)?.height ?? 0);
    const carried = { height: place.height, leadingEdge: place.top + y + edge * place.height };
    const target = sortTarget(heights, measures.gap, carried, gapAt);

    // Among the tiles of the other column it stays as near to its old place as it can.
    const [before, after] = [inColumn[target - 1], inColumn[target]];
    const earliest = before === undefined ? 0 : others.indexOf(before) + 1;
    const latest = after === undefined ? others.length : others.indexOf(after);
    const index = Math.min(latest, Math.max(earliest, start.ids.indexOf(id)));
    const next = { ids: others.toSpliced(index, 0, id), columns: new Map(start.columns).set(id, column) };
    if (!isSameArrangement(next, shown)) this.arrangement.value = next;
  }

  /** Gives the new arrangement, or null when everything is as it was. */
  drop(): TileArrangement | null {
    const { start } = this.carrying ?? {};
    const dropped = this.arrangement.value;
    this.cancel();
    return start && dropped && !isSameArrangement(start, dropped) ? dropped : null;
  }

  cancel(): void {
    this.carrying = null;
    this.arrangement.value = null;
  }
}

function isSameArrangement(a: TileArrangement, b: TileArrangement): boolean {
  return a.ids.every((id, index) => id === b.ids[index] && a.columns.get(id) === b.columns.get(id));
}
