import { signal } from '@preact/signals';
import { type Point, sortTarget } from '#ui_kit/lists';
import type { BoardColumns } from './boardMeasures';
import type { TileLayout, TilePlace } from './layoutTiles';

/** The order of a section's cards, and the column of each where there are several. */
interface TileArrangement {
  readonly ids: readonly string[];
  readonly columns: ReadonlyMap<string, number>;
}

/** What became of a section when the user carried one of its cards elsewhere. */
export interface DroppedTile extends TileArrangement {
  readonly id: string;
}

interface Carrying {
  readonly id: string;
  readonly start: TileArrangement;
  /** The tile's place at the start; the finger's way is measured from there. */
  readonly place: TilePlace;
  readonly measures: BoardColumns;
  /** From one column to the next. */
  readonly columnStep: number;
  readonly others: readonly string[];
  /** The other tiles by column. */
  readonly stacks: readonly { readonly ids: readonly string[]; readonly heights: readonly number[] }[];
  /** Where it would go now: a column, and the place among the others there. */
  column: number;
  target: number;
  lastY: number;
}

/**
 * The tile changes places with its neighbour above (-1) or below (1). From the upper end of its column it goes on to that
 * of the column before, from the lower end to that of the next one: every place can be reached. Null where none is left.
 */
export function stepTile(
  id: string,
  ids: readonly string[],
  { places }: TileLayout,
  step: 1 | -1,
  { columns }: BoardColumns,
): DroppedTile | null {
  const before = columnsOf(places);
  const idsIn = (column: number | undefined) => ids.filter((other) => before.get(other) === column);
  const own = idsIn(before.get(id));
  const passed = own[own.indexOf(id) + step];
  const column = (before.get(id) ?? 0) + (passed === undefined ? step : 0);
  if (column < 0 || column >= columns) return null;
  const neighbour = passed ?? idsIn(column).at(step > 0 ? -1 : 0);
  const others = ids.filter((other) => other !== id);
  const index = neighbour === undefined ? ids.indexOf(id) : others.indexOf(neighbour) + Number(step > 0);
  return {
    id,
    ids: others.toSpliced(index, 0, id),
    columns: columns > 1 ? new Map(before).set(id, column) : new Map(),
  };
}

/** One tile that is carried across its board, while the others make room. */
export class TileDrag {
  /** What the board shows meanwhile. */
  readonly arrangement = signal<TileArrangement | null>(null);
  private carrying: Carrying | null = null;

  start(id: string, ids: readonly string[], layout: TileLayout, measures: BoardColumns, tileWidth: number): void {
    const place = layout.places.get(id);
    if (!place) return;
    const { column } = place;
    const start = { ids, columns: columnsOf(layout.places) };
    const others = ids.filter((other) => other !== id);
    const stacks = Array.from({ length: measures.columns }, (_, index) => {
      const inColumn = others.filter((other) => start.columns.get(other) === index);
      return { ids: inColumn, heights: inColumn.map((other) => layout.places.get(other)?.height ?? 0) };
    });
    const target = ids.slice(0, ids.indexOf(id)).filter((other) => start.columns.get(other) === column).length;
    const columnStep = tileWidth + measures.gap;
    this.carrying = { id, start, place, measures, columnStep, others, stacks, column, target, lastY: 0 };
    this.arrangement.value = start;
  }

  /** Takes the whole way since the start; `x` grows towards the second column. */
  moveTo({ x, y }: Point): void {
    const { carrying } = this;
    if (!carrying) return;
    const { place, measures, stacks } = carrying;
    const column = Math.min(measures.columns - 1, Math.max(0, Math.round(place.column + x / carrying.columnStep)));
    const isEntering = column !== carrying.column;

    // In its column the edge that goes ahead decides; a column that it enters has no gap yet, there its middle does.
    const edge = isEntering ? 0.5 : Number(y >= carrying.lastY);
    carrying.lastY = y;
    const tile = { height: place.height, leadingEdge: place.top + y + edge * place.height };
    const gapAt = isEntering ? -1 : carrying.target;
    const target = sortTarget(stacks[column]?.heights ?? [], measures.gap, tile, gapAt);
    if (!isEntering && target === carrying.target) return;
    Object.assign(carrying, { column, target });
    this.arrangement.value = arrangementOf(carrying);
  }

  /** Null when everything is as it was. */
  drop(): DroppedTile | null {
    const { carrying } = this;
    const arrangement = this.arrangement.value;
    this.cancel();
    if (!carrying || !arrangement || isSameArrangement(carrying.start, arrangement)) return null;
    const { id, measures } = carrying;
    return { id, ids: arrangement.ids, columns: measures.columns > 1 ? arrangement.columns : new Map() };
  }

  cancel(): void {
    this.carrying = null;
    this.arrangement.value = null;
  }
}

/** Among the tiles of the other column, the carried one stays as near to its old place as it can. */
function arrangementOf({ id, start, others, stacks, column, target }: Carrying): TileArrangement {
  const inColumn = stacks[column]?.ids ?? [];
  const [before, after] = [inColumn[target - 1], inColumn[target]];
  const earliest = before === undefined ? 0 : others.indexOf(before) + 1;
  const latest = after === undefined ? others.length : others.indexOf(after);
  const index = Math.min(latest, Math.max(earliest, start.ids.indexOf(id)));
  return { ids: others.toSpliced(index, 0, id), columns: new Map(start.columns).set(id, column) };
}

function columnsOf(places: TileLayout['places']): ReadonlyMap<string, number> {
  return new Map([...places].map(([id, { column }]) => [id, column]));
}

function isSameArrangement(a: TileArrangement, b: TileArrangement): boolean {
  return a.ids.every((id, index) => id === b.ids[index] && a.columns.get(id) === b.columns.get(id));
}
