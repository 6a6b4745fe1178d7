import type { TilePlace } from './layoutTiles';

/** Puts a cell of a board at its place, whichever way people read. A lifted one comes a little nearer. */
export function tileTransform({ column, top }: TilePlace, isLifted = false): string {
  const across = column ? `calc(${column} * (100% + var(--board-gap)) * var(--inline-direction, 1))` : '0';
  return `translate(${across}, ${top}px)${isLifted ? ' scale(1.03)' : ''}`;
}
