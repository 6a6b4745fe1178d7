import type { ListGestures, RowStep } from './ListGestures';

const gesturesOf = new WeakMap<Element, () => ListGestures>();

/** Lets others than the list itself move its rows by one place. */
export function offerSteps(list: Element, gestures: () => ListGestures): void {
  gesturesOf.set(list, gestures);
}

/** Finds the steps of the row that an element belongs to, also when it has gone elsewhere in its list since. */
export function stepsOfRow(part: Element): (step: 1 | -1) => RowStep | null {
  const id = part.closest<HTMLElement>('[data-row]')?.dataset.row ?? '';
  let list: Element | null = part;
  while (list && !gesturesOf.has(list)) list = list.parentElement;
  const gestures = list && gesturesOf.get(list);
  return (step) => gestures?.().findStep?.(id, step) ?? null;
}
