import type { TilePlace } from './layoutTiles';

/** Puts a cell of a board at its place, whichever way people read. */
export function tileTransform({ column, top }: TilePlace): string {
  const across = column ? `calc(${column} * (100% + var(--board-gap)) * var(--inline-direction, 1))` : '0';
  return `translate(${across}, ${top}px)`;
}
