import { type ReadonlySignal, useSignal } from '@preact/signals';
import type { RefObject } from 'preact';
import { useLayoutEffect } from 'preact/hooks';
import { scrollerOf } from '#ui_kit/lists';

/** A part of an element, in pixels from its upper end. */
export interface VisibleRange {
  readonly from: number;
  readonly to: number;
}

const step = 240;

/** What is seen of an element that scrolls by, and as much again above and below. It changes only now and then. */
export function useVisibleRange(element: RefObject<HTMLElement | null>): ReadonlySignal<VisibleRange> {
  const range = useSignal<VisibleRange>({ from: 0, to: 1.5 * innerHeight });
  useLayoutEffect(() => {
    if (!element.current) return;
    const { current } = element;
    const scroller = scrollerOf(current);
    const update = () => {
      const height = scroller.clientHeight;
      const top = scroller.getBoundingClientRect().top - current.getBoundingClientRect().top;
      const from = Math.floor((top - height) / step) * step;
      const to = Math.ceil((top + 2 * height) / step) * step;
      const before = range.peek();
      if (height && (from !== before.from || to !== before.to)) range.value = { from, to };
    };
    const sizes = new ResizeObserver(update); // Of the screen, and of what lies above in the same list.
    sizes.observe(scroller);
    if (current.parentElement) sizes.observe(current.parentElement);
    scroller.addEventListener('scroll', update, { passive: true });
    return () => {
      sizes.disconnect();
      scroller.removeEventListener('scroll', update);
    };
  }, [element, range]);
  return range;
}
