import { computed, type ReadonlySignal } from '@preact/signals';

/** A computed list that stays the same object while it holds the same things, so that nobody draws it anew. */
export function computedList<Item>(compute: () => readonly Item[]): ReadonlySignal<readonly Item[]> {
  let last: readonly Item[] = [];
  return computed(() => {
    const next = compute();
    const isSame = next.length === last.length && next.every((item, index) => item === last[index]);
    if (!isSame) last = next;
    return last;
  });
}
