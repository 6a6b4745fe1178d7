/**
 * The place that a dragged row takes among the others. Its leading edge decides: it passes a row once that edge has
 * crossed the row's middle. `heights` are those of the other rows, `current` is the gap that is open now.
 */
export function sortTarget(
  heights: readonly number[],
  gap: number,
  dragged: { readonly height: number; readonly leadingEdge: number },
  current: number,
): number {
  let top = 0;
  for (const [index, height] of heights.entries()) {
    if (index === current) top += dragged.height + gap;
    if (dragged.leadingEdge <= 0 || dragged.leadingEdge < top + height / 2) return index;
    top += height + gap;
  }
  return heights.length;
}
