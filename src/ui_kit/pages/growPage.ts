const steps = 24;

/** How much of its size a page has at a part of the time: it sets out slowly, and comes to rest softly. */
const grownAt = (time: number) => 1 - (1 - time ** 1.5) ** 3;

/**
 * Lets a page grow out of the card that stands for it, or shrink back into it. The page takes the card's shape, and what
 * is on it keeps its proportions by a movement of its own. The browser does both alone, however busy the page is.
 */
export function growPage(view: HTMLElement, card: DOMRect, isLeaving: boolean): void {
  view.style.animation = '';
  const duration = 1000 * Number.parseFloat(getComputedStyle(view).animationDuration);
  const { offsetWidth, offsetHeight, firstElementChild: content } = view;
  const isInSight = card.width > 0 && card.bottom > 0 && card.top < offsetHeight;
  if (duration < 20 || !isInSight || !content) return; // The user wants no such movements, or the usual one has to do.

  view.style.animation = 'none'; // Two movements of one page would have to be mixed by the busy page.
  const running = [view, content].flatMap((element) => element.getAnimations());
  const reached = grownAt(running[0]?.effect?.getComputedTiming().progress ?? 1); // Some go back at once.
  for (const animation of running) animation.cancel();
  const shapes = Array.from({ length: steps + 1 }, (_, step) => {
    const moved = grownAt(step / steps);
    const grown = isLeaving ? reached * (1 - moved) : moved;
    const between = (from: number, to: number) => from + (to - from) * grown;
    const [width, height] = [between(card.width / offsetWidth, 1), between(card.height / offsetHeight, 1)];
    const size = Math.max(width, height);
    return {
      page: `translate(${between(card.left, 0)}px, ${between(card.top, 0)}px) scale(${width}, ${height})`,
      content: `scale(${size / width}, ${size / height})`,
    };
  });
  const timing = { duration, fill: isLeaving ? 'forwards' : 'none' } as const;
  const opacity = isLeaving ? [1, 1, 1, 0] : [0, 1, 1, 1, 1, 1, 1];
  view.animate({ transform: shapes.map((shape) => shape.page), opacity }, timing);
  content.animate({ transform: shapes.map((shape) => shape.content) }, timing);
}
