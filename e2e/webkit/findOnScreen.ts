export interface Place {
  readonly x: number;
  readonly y: number;
}

/**
 * Runs in the page: where a finger would reach what has this name, or this text when it has none; null as long as that moves
 * or lies under something.
 */
export function findOnScreen(selector: string, name: string): Place | null {
  const wanted = new RegExp(name);
  // biome-ignore lint/performance/useDomNodeTextContent: Only the text on the screen counts, with a blank between two lines.
  const read = (element: HTMLElement | null | undefined) => element?.innerText ?? '';
  const nameOf = (element: HTMLElement) => {
    const { labels, placeholder } = element as Partial<HTMLInputElement>;
    const labelledBy = document.getElementById(element.getAttribute('aria-labelledby') ?? '');
    const text = element.ariaLabel || read(labelledBy) || read(labels?.[0]) || read(element) || placeholder || '';
    return text.replace(/\s+/g, ' ').trim();
  };
  const moving = document.getAnimations().flatMap(({ effect, playState }) => {
    const hasEnd = Number.isFinite(Number(effect?.getComputedTiming().endTime)); // Others follow the scroll place.
    return effect instanceof KeyframeEffect && playState === 'running' && hasEnd ? [effect.target] : [];
  });
  for (const element of document.querySelectorAll<HTMLElement>(selector)) {
    if (!element.checkVisibility() || element.matches(':disabled') || !wanted.test(nameOf(element))) continue;
    element.scrollIntoView({ block: 'nearest' });
    const box = element.getBoundingClientRect();
    const [x, y] = [Math.round(box.x + box.width / 2), Math.round(box.y + box.height / 2)];
    const hit = document.elementFromPoint(x, y);
    const isReached = element.contains(hit) || hit?.closest('label')?.control === element;
    if (isReached && !moving.some((part) => part?.contains(element))) return { x, y };
  }
  return null;
}
