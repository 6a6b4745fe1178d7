const steps = 24;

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

  const shapes = Array.from({ length: steps + 1 }, (_, step) => {
    const rest = (1 - (step / steps) ** 1.5) ** 3; // Sets out from its place, and comes to rest softly.
    const grown = isLeaving ? rest : 1 - rest;
    const between = (from: number, to: number) => from + (to - from) * grown;
    const [width, height] = [between(card.width / offsetWidth, 1), between(card.height / offsetHeight, 1)];
    const size = Math.max(width, height);
    return {
      page: `translate(${between(card.left, 0)}px, ${between(card.top, 0)}px) scale(${width}, ${height})`,
      content: `scale(${size / width}, ${size / height})`,
    };
  });
  view.style.animation = 'none'; // Two movements of one page would have to be mixed by the busy page.
  const timing = { duration, fill: isLeaving ? 'forwards' : 'none' } as const;
  const opacity = isLeaving ? [1, 1, 1, 0] : [0, 1, 1, 1, 1, 1, 1];
  view.animate({ transform: shapes.map((shape) => shape.page), opacity }, timing);
  content.animate({ transform: shapes.map((shape) => shape.content) }, timing);
}
