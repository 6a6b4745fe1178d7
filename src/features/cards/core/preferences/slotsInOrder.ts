/** Deals the sort indexes of rows that stand in their new order out again, so only rows between the places change. */
export function slotsInOrder(sortIndexes: readonly number[]): readonly number[] {
  let last = Number.NEGATIVE_INFINITY;
  return sortIndexes
    .toSorted((a, b) => a - b)
    .map((slot) => {
      last = Math.max(last + 1, slot);
      return last;
    });
}
