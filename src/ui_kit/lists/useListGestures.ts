import './lists.css';
import type { RefObject } from 'preact';
import { useEffect, useRef } from 'preact/hooks';
import { attachListGestures } from './attachListGestures';
import type { ListGestures } from './ListGestures';

/**
 * The one way in which lists answer presses. The list gets the returned ref, each row `data-row={id}`; an element with
 * `data-row-handle` inside a row lifts it at once, one with `data-row-hold={240}` after that many milliseconds, one with
 * `data-row-quiet` keeps its presses to itself. A row must stay mounted while it is dragged.
 */
export function useListGestures<List extends HTMLElement = HTMLDivElement>(
  gestures: ListGestures,
): RefObject<List | null> {
  const list = useRef<List>(null);
  const latest = useRef(gestures);
  latest.current = gestures;
  useEffect(() => (list.current ? attachListGestures(list.current, () => latest.current) : undefined), []);
  return list;
}
