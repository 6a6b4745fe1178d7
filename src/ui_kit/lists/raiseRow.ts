/** Brings a held row nearer to the eye, as not every phone vibrates. The returned function lets it sink back. */
export function raiseRow(row: HTMLElement): () => void {
  row.dataset.held = 'true'; // For the list's own style.
  const size = matchMedia('(prefers-reduced-motion: reduce)').matches ? 1 : 1.03;
  const rising = row.animate(
    { transform: ['scale(1)', `scale(${size})`] },
    { duration: 160, easing: 'ease-out', fill: 'forwards', composite: 'add' }, // On its way the row has one of its own.
  );
  return () => {
    delete row.dataset.held;
    rising.onfinish = () => rising.cancel();
    rising.reverse();
  };
}
