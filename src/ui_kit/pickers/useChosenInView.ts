import type { RefObject } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';

/** Part of the free width that stays before the chosen chip, so that its neighbours on both sides show. */
const placeInLine = 0.4;

/** For a line of chips that scrolls: keeps the chosen one in sight; without any, the line goes back to its start. */
export function useChosenInView(chosen: unknown): RefObject<HTMLDivElement | null> {
  const line = useRef<HTMLDivElement>(null);
  const wasShown = useRef(false);
  useLayoutEffect(() => {
    const element = line.current;
    if (!element) return;
    const chip = element.querySelector('[aria-pressed=true], [aria-checked=true], [aria-selected=true]');
    // `scrollIntoView` would move the page, too.
    const left = chip ? distanceTo(chip, element) : -element.scrollLeft;
    element.scrollBy({ left, behavior: wasShown.current ? 'smooth' : 'instant' });
    wasShown.current = true;
  }, [chosen]);
  return line;
}

function distanceTo(chip: Element, line: Element): number {
  const frame = line.getBoundingClientRect();
  const box = chip.getBoundingClientRect();
  const before = placeInLine * (frame.width - box.width);
  const isRtl = getComputedStyle(line).direction === 'rtl';
  return isRtl ? box.right - frame.right + before : box.left - frame.left - before;
}
