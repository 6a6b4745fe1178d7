import type { OverviewView } from '#features/cards/core';
import { textScale } from '#ui_kit';

export interface BoardMeasures {
  readonly columns: 1 | 2;
  /** Between tiles, in pixels, as the height below. */
  readonly gap: number;
  /** Stands in until the first tiles are measured. */
  readonly usualHeight: number;
}

export const boardMeasures: Readonly<Record<OverviewView, BoardMeasures>> = {
  masonry: { columns: 2, gap: 14, usualHeight: 160 },
  card: { columns: 1, gap: 12, usualHeight: 112 },
  list: { columns: 1, gap: 8, usualHeight: 68 },
  chats: { columns: 1, gap: 10, usualHeight: 78 },
};

const oneColumn: BoardMeasures = { ...boardMeasures.masonry, columns: 1 };

/** Large letters on a small screen leave no room for two things beside each other. */
export function isCramped(): boolean {
  return matchMedia(`(width < ${240 * textScale()}px)`).matches; // `innerWidth` would lay the page out.
}

export function boardMeasuresOf(view: OverviewView): BoardMeasures {
  return view === 'masonry' && isCramped() ? oneColumn : boardMeasures[view];
}

/** The room for text in a line of a note's preview, in letters of usual width. From a small tablet on it is twice as much. */
export function previewLineLength(layout: 'masonry' | 'card'): number {
  const isWide = matchMedia('(width >= 600px)').matches;
  return (layout === 'masonry' ? 17 : 42) * (isWide ? 2 : 1);
}
