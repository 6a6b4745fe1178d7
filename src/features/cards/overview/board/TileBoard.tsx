/*
 * Draws a list of cards as absolutely placed cells whose positions come from a finished layout.
 * The scroll range picks the cards near the screen, and useFewAtOnce then spreads the drawing of
 * new ones over several turns. The list itself gets the full height of the layout, so scrolling
 * works as if all cards were there. The same sizes object goes to the measuring hook, which is how
 * real heights can replace guessed ones.
 */
import './TileBoard.css';
import type { ComponentChild } from 'preact';
import type { CardThread, OverviewView } from '#features/cards/core';
import { type ListGestures, useListGestures } from '#ui_kit/lists';
import type { BoardMeasures } from './boardMeasures';
import type { TileLayout } from './layoutTiles';
import type { TileSizes } from './TileSizes';
import { tileTransform } from './tileTransform';
import { useFewAtOnce } from './useFewAtOnce';
import { useTileMeasuring } from './useTileMeasuring';
import { useVisibleRange } from './useVisibleRange';

export interface LiftedTile {
  readonly id: string;
  /** Where it was taken up, on the page. */
  readonly box: { readonly left: number; readonly top: number; readonly width: number };
}

interface TileBoardProps {
  readonly view: OverviewView;
  readonly measures: BoardMeasures;
  readonly sizes: TileSizes;
  readonly layout: TileLayout;
  readonly label: string;
  readonly threads: readonly CardThread[];
  readonly gestures: ListGestures;
  /** Its cell lies above the whole page, where no edge of the list cuts it off; the finger moves it from there. */
  readonly lifted?: LiftedTile | null;
  /** Cards glide to new places; while tiles are measured, they jump. */
  readonly isSliding?: boolean;
  /** Many cards are arriving. */
  readonly isBusy?: boolean;
  readonly renderTile: (thread: CardThread) => ComponentChild;
}

/** Cards at their places. Only those near the screen are drawn. */
export function TileBoard(props: TileBoardProps) {
  const { view, measures, sizes, layout, label, threads, gestures, lifted, renderTile } = props;
  const { isSliding = false, isBusy = false } = props;
  const board = useListGestures<HTMLUListElement>(gestures);
  const range = useVisibleRange(board).value;
  useTileMeasuring(board, view, sizes);
  // A tile counts as soon as part of it overlaps the range: for 0 to 800, one at 780 is in and one
  // at 800 is not. The lifted tile stays whatever its place, or its element would vanish under the
  // finger.
  const wanted = threads.filter(({ id }) => {
    const place = layout.places.get(id);
    return id === lifted?.id || (place && place.top < range.to && place.top + place.height > range.from);
  });
  // Tiles whose top is nearest to the middle of the range are drawn first.
  const middle = (range.from + range.to) / 2;
  const shown = useFewAtOnce(wanted, (id) => Math.abs((layout.places.get(id)?.top ?? 0) - middle), isBusy);
  return (
    <ul
      ref={board}
      class="tile-board"
      aria-label={label}
      data-wide={measures.hasWideTiles}
      data-sliding={isSliding}
      style={{
        blockSize: `${layout.height}px`,
        '--board-columns': measures.columns,
        '--board-gap': `${measures.gap}px`,
      }}
    >
      {shown.map((thread) => {
        const box = thread.id === lifted?.id ? lifted.box : null;
        // Missing at most for the lifted tile, since the filter above drops others without a
        // place.
        const place = layout.places.get(thread.id);
        return (
          <li
            key={thread.id}
            ref={box && showOnTop}
            popover={box ? 'manual' : undefined}
            class="tile-cell"
            data-first-frame="card"
            data-row={thread.id}
            data-lifted={box !== null}
            style={
              box
                ? { left: `${box.left}px`, top: `${box.top}px`, width: `${box.width}px` }
                : { transform: place && tileTransform(place) }
            }
          >
            {renderTile(thread)}
          </li>
        );
      })}
    </ul>
  );
}

/**
 * Preact passes null when the ref is taken away. The cell needs its popover attribute before this
 * call, so both depend on the same box. Being one constant function, it is not called again at
 * each render while the tile moves.
 */
function showOnTop(cell: HTMLElement | null): void {
  cell?.showPopover();
}
