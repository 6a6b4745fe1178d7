import type { CardMessage } from '#features/cards/core';
import { NoteChange } from './NoteChange';

const step = 1000;

/** The order in which a note shows its items; the store reads them in the same one. */
export function compareItems(a: CardMessage, b: CardMessage): number {
  return a.sortIndex - b.sortIndex || a.createdAt.micros - b.createdAt.micros || (a.id < b.id ? -1 : 1);
}

/**
 * A sort index that puts an item at a position among the others. Where neighbours leave no room, the items are
 * numbered anew; media keep their numbers and so their places.
 */
export function placeAt(
  position: number,
  others: readonly CardMessage[],
  now: number,
): { readonly sortIndex: number; readonly renumbered: NonNullable<NoteChange['patched']> } {
  const gap = middle(others[position - 1], others[position], now);
  if (gap !== null) return { sortIndex: gap, renumbered: [] };
  let count = 0;
  const numbered = others.map((message) =>
    message.type === 'media' ? message : { ...message, sortIndex: now + step * count++ },
  );
  const renumbered = others.map((message, index) =>
    NoteChange.patch(message, { sortIndex: numbered[index]?.sortIndex ?? message.sortIndex }),
  );
  const before = numbered[position - 1];
  const sortIndex = middle(before, numbered[position], now) ?? (before?.sortIndex ?? now) + 1;
  return { sortIndex, renumbered: renumbered.filter(({ after }) => after.sortIndex !== undefined) };
}

function middle(before: CardMessage | undefined, after: CardMessage | undefined, now: number): number | null {
  if (!after) return before ? Math.max(before.sortIndex + step, now) : now;
  if (!before) return after.sortIndex - step;
  const gap = after.sortIndex - before.sortIndex;
  return gap >= 2 ? before.sortIndex + Math.floor(gap / 2) : null;
}
