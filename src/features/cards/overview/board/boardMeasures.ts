import { useEffect, useMemo, useState } from 'preact/hooks';
import type { OverviewView } from '#features/cards/core';
import { textScale } from '#ui_kit';

export interface BoardColumns {
  readonly columns: number;
  /** Between tiles, in pixels. */
  readonly gap: number;
}

/** How a list of cards is laid out on this screen. */
export interface BoardMeasures extends BoardColumns {
  /** A height that stands in until the first tiles are measured. */
  readonly usualHeight: number;
  /** The room for a text in a line of a note's preview, in letters of usual width. */
  readonly lineLength: number;
  /** Large letters on a small screen leave no room for two things beside each other. */
  readonly isCramped: boolean;
  /** A picture does not fill a wide tile, but stands at the end of its lines. */
  readonly hasWideTiles: boolean;
}

export const boardMeasures = {
  masonry: { columns: 2, gap: 14, usualHeight: 160 },
  card: { columns: 1, gap: 12, usualHeight: 112 },
  list: { columns: 1, gap: 8, usualHeight: 68 },
  chats: { columns: 1, gap: 10, usualHeight: 78 },
} satisfies Readonly<Record<OverviewView, Partial<BoardMeasures>>>;

const pageMargins = 32;
const tilePadding = 32;
const markWidth = 22; // Before each text, with its gap; it grows with the letters.
const letterWidth = 7;
const wideTile = 260;

/** They follow the width of the screen. */
export function useBoardMeasures(view: OverviewView): BoardMeasures {
  const [width, setWidth] = useState(() => innerWidth); // To know it, the browser lays out the page.
  useEffect(() => {
    const update = () => setWidth(innerWidth);
    addEventListener('resize', update);
    return () => removeEventListener('resize', update);
  }, []);
  return useMemo(() => boardMeasuresAt(view, width, textScale()), [view, width]);
}

export function boardMeasuresAt(view: OverviewView, screenWidth: number, scale: number): BoardMeasures {
  const usual = boardMeasures[view];
  const isCramped = screenWidth < 240 * scale;
  const columns = isCramped ? 1 : usual.columns;
  const tileWidth = (screenWidth - pageMargins - (columns - 1) * usual.gap) / columns;
  const textWidth = tileWidth - tilePadding - markWidth * scale;
  const lineLength = Math.max(1, Math.floor(textWidth / (letterWidth * scale)));
  return { ...usual, columns, isCramped, hasWideTiles: tileWidth > wideTile, lineLength };
}
