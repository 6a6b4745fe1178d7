import type { RefObject } from 'preact';
import { useEffect } from 'preact/hooks';
import { keepFocus } from './keepFocus';

/** Keeps the focus in a list without gestures when its focused row goes. */
export function useKeptFocus(list: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const listeners = new AbortController();
    if (list.current) keepFocus(list.current, listeners.signal);
    return () => listeners.abort();
  }, [list]);
}
