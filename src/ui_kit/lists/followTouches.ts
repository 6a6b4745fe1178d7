type Follow = (event: TouchEvent) => unknown;

/**
 * Hears of touches that begin inside an area, until the returned function is called. Their events come up from what they
 * began on. Where that is taken away under the finger, as by notes that arrive, they are heard there.
 */
export function followTouches(area: HTMLElement, onStart: Follow, onMove: Follow, onEnd: Follow): () => void {
  const listeners = new AbortController();
  const { signal } = listeners;
  const follow = (event: TouchEvent) => {
    if (event.currentTarget !== area && area.contains(event.target as Node)) return; // It comes up by itself.
    (event.type === 'touchmove' ? onMove : onEnd)(event);
  };
  const listen = (target: HTMLElement, options?: AddEventListenerOptions) => {
    for (const type of ['touchmove', 'touchend', 'touchcancel'] as const) {
      target.addEventListener(type, follow, { passive: false, ...options });
    }
  };
  const begin = (event: TouchEvent) => {
    onStart(event);
    listen(event.target as HTMLElement);
  };
  area.addEventListener('touchstart', begin, { signal, passive: true });
  listen(area, { signal });
  return () => listeners.abort();
}
