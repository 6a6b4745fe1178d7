import { type Signal, useSignal } from '@preact/signals';
import type { RefObject } from 'preact';
import { useEffect } from 'preact/hooks';

const mostZoom = 5;

/**
 * How far two fingers have pulled the content of a scroller apart; what lies between them stays there. While they move,
 * only the scroller's `--zoom` follows.
 */
export function usePinch(scroller: RefObject<HTMLElement | null>): Signal<number> {
  const zoom = useSignal(1);
  useEffect(() => {
    const element = scroller.current;
    if (!element) return;
    let start: { readonly distance: number; readonly zoom: number } | null = null;
    let reached = 1;
    const onTouch = (event: TouchEvent) => {
      const [first, second] = event.touches;
      if (!first || !second) {
        start = null;
        zoom.value = reached;
        return;
      }
      event.preventDefault();
      const distance = Math.hypot(first.clientX - second.clientX, first.clientY - second.clientY);
      start ??= { distance, zoom: reached };
      const { left, top } = element.getBoundingClientRect();
      const middle = { x: (first.clientX + second.clientX) / 2 - left, y: (first.clientY + second.clientY) / 2 - top };
      const next = Math.min(Math.max((start.zoom * distance) / start.distance, 1), mostZoom);
      const growth = next / reached;
      const place = {
        left: (element.scrollLeft + middle.x) * growth - middle.x,
        top: (element.scrollTop + middle.y) * growth - middle.y,
      };
      element.style.setProperty('--zoom', String(next));
      reached = next;
      element.scrollTo(place);
    };
    const events = ['touchstart', 'touchmove', 'touchend', 'touchcancel'] as const;
    for (const name of events) element.addEventListener(name, onTouch, { passive: false });
    return () => {
      for (const name of events) element.removeEventListener(name, onTouch);
    };
  }, []);
  return zoom;
}
