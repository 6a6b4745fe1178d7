import { type ReadonlySignal, signal } from '@preact/signals';
import type { RefObject } from 'preact';
import { useEffect, useMemo } from 'preact/hooks';
import { nextPaint } from '#ui_kit';
import { scrollerOf } from '#ui_kit/lists';

/** A part of an element, in pixels from its upper end. */
interface VisibleRange {
  readonly from: number;
  readonly to: number;
}

const step = 240;
/** In screens: what is drawn above and below the one that is seen. */
const beyond = 0.7;

/**
 * What is seen of an element that scrolls by, and a part above and below. It changes only now and then. At first it
 * is one screen alone, so that nothing else delays it.
 */
export function useVisibleRange(element: RefObject<HTMLElement | null>): ReadonlySignal<VisibleRange> {
  // Asked for only once: to know its height, the browser lays out the page.
  const range = useMemo(() => signal<VisibleRange>({ from: 0, to: innerHeight }), []);
  useEffect(() => {
    if (!element.current) return;
    const { current } = element;
    const scroller = scrollerOf(current);
    let isWaiting = false;
    const update = () => {
      isWaiting = false;
      const height = scroller.clientHeight;
      const top = scroller.getBoundingClientRect().top - current.getBoundingClientRect().top;
      const from = Math.floor((top - beyond * height) / step) * step;
      const to = Math.ceil((top + (1 + beyond) * height) / step) * step;
      const before = range.peek();
      if (height && (from !== before.from || to !== before.to)) range.value = { from, to };
    };
    // After a frame all places are known; before it the browser would have to lay out the page twice.
    const updateOnce = () => {
      if (!isWaiting) void nextPaint().then(update);
      isWaiting = true;
    };
    const sizes = new ResizeObserver(updateOnce); // Of the screen, and of what lies above in the same list.
    sizes.observe(scroller);
    if (current.parentElement) sizes.observe(current.parentElement);
    scroller.addEventListener('scroll', updateOnce, { passive: true });
    return () => {
      sizes.disconnect();
      scroller.removeEventListener('scroll', updateOnce);
    };
  }, [element, range]);
  return range;
}
