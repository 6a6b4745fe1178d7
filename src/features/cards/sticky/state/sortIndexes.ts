import type { CardMessage } from '#features/cards/core';
import { NoteChange } from './NoteChange';

const step = 1000;

/** The order in which a note shows its items; the store reads them in the same one. */
export function compareItems(a: CardMessage, b: CardMessage): number {
  return a.sortIndex - b.sortIndex || a.createdAt.micros - b.createdAt.micros || (a.id < b.id ? -1 : 1);
}

/**
 * A sort index that puts an item at a position among the others. Where neighbours leave no room, the nearest ones are
 * numbered anew: as few as make room.
 */
export function placeAt(
  position: number,
  others: readonly CardMessage[],
  now: number,
): { readonly sortIndex: number; readonly renumbered: NonNullable<NoteChange['patched']> } {
  let [from, to] = [position, position];
  let free = freeBetween(others[from - 1], others[to], 1, now);
  while (free.gap < 1) {
    from = Math.max(0, from - 1);
    to = Math.min(others.length, to + 1);
    free = freeBetween(others[from - 1], others[to], to - from + 1, now);
  }
  const numberOf = (place: number) => free.start + free.gap * (place - from + 1);
  const renumbered = others.slice(from, to).map((message, index) => {
    const place = from + index;
    return NoteChange.patch(message, { sortIndex: numberOf(place < position ? place : place + 1) });
  });
  return { sortIndex: numberOf(position), renumbered };
}

/**
 * Shows a new item at a position without moving others. Where there is no room, it has the sort index of the one before:
 * the newer one comes later, unless a clock was ahead.
 */
export function sortIndexBehind(position: number, others: readonly CardMessage[]): number {
  const [before, after] = [others[position - 1]?.sortIndex, others[position]?.sortIndex ?? Number.POSITIVE_INFINITY];
  if (before === undefined) return (others[0]?.sortIndex ?? step) - step;
  return Math.min(before + 1, Math.max(before, after - 1));
}

/** How so many items can be numbered between two others. At the ends of a note there is room for any number. */
function freeBetween(before: CardMessage | undefined, after: CardMessage | undefined, count: number, now: number) {
  if (before && after) {
    return { start: before.sortIndex, gap: Math.floor((after.sortIndex - before.sortIndex) / (count + 1)) };
  }
  if (after) return { start: after.sortIndex - step * (count + 1), gap: step };
  return { start: before ? Math.max(before.sortIndex, now - step) : now - step, gap: step };
}
