import type { RefObject } from 'preact';
import { useEffect, useRef } from 'preact/hooks';

const leastDistance = 30;

/** Calls `onSwipe` when a finger goes over the element sideways: 1 towards where lines begin, -1 the other way. */
export function useGroupSwipe(area: RefObject<HTMLElement | null>, onSwipe: (step: 1 | -1) => void): void {
  const latest = useRef(onSwipe);
  latest.current = onSwipe;
  useEffect(() => {
    const element = area.current;
    if (!element) return;
    let start: PointerEvent | null = null;
    const begin = (event: PointerEvent) => {
      const target = event.target as Element;
      // The caret is moved in the text that is being written, and some things go sideways themselves.
      const isTaken =
        target === document.activeElement ||
        target.closest('[role=toolbar], [data-row-hold], [data-type=media], header');
      if (event.pointerType === 'touch' && event.isPrimary && !isTaken) start = event;
    };
    const end = (event: PointerEvent) => {
      if (event.pointerId !== start?.pointerId) return;
      const [x, y] = [event.clientX - start.clientX, event.clientY - start.clientY];
      start = null;
      if (Math.abs(x) < leastDistance || Math.abs(y) > 0.6 * Math.abs(x)) return;
      const isTowardsEnd = x > 0 !== (getComputedStyle(element).direction === 'rtl');
      latest.current(isTowardsEnd ? -1 : 1);
    };
    const forget = () => {
      start = null;
    };
    const listeners = new AbortController();
    const { signal } = listeners;
    element.addEventListener('pointerdown', begin, { signal });
    element.addEventListener('pointerup', end, { signal });
    element.addEventListener('pointercancel', forget, { signal });
    return () => listeners.abort();
  }, []);
}
