import { useLayoutEffect, useRef, useState } from 'preact/hooks';

/** In a place that has no tiles yet. */
const many = 2;

/**
 * The first tiles come at once, unless the page `isBusy`. Later, of the wanted ones, those drawn already; the others
 * follow one by one, the nearest first, so that a slow phone can move what is there in between. When scrolling leaves many
 * behind, it is more at a time.
 */
export function useFewAtOnce<Tile extends { readonly id: string }>(
  wanted: readonly Tile[],
  distanceOf: (id: string) => number,
  isBusy: boolean,
): readonly Tile[] {
  const drawn = useRef<ReadonlySet<string>>(new Set());
  const turn = useRef<'none' | 'awaited' | 'now'>('none');
  const [, drawMore] = useState(0);
  const missing = wanted.filter(({ id }) => !drawn.current.has(id));
  const few = turn.current === 'now' ? (isBusy ? 1 : Math.ceil(missing.length / 8)) : 0;
  const first = isBusy ? 1 : drawn.current.size ? many : wanted.length;
  const most = missing.length < wanted.length ? few : first;
  const late = missing.toSorted((a, b) => distanceOf(a.id) - distanceOf(b.id)).slice(most);
  const lateIds = new Set(late.map(({ id }) => id));
  const shown = late.length ? wanted.filter(({ id }) => !lateIds.has(id)) : wanted;

  useLayoutEffect(() => {
    drawn.current = new Set(shown.map(({ id }) => id));
    if (turn.current === 'awaited') return;
    turn.current = late.length ? 'awaited' : 'none';
    if (!late.length) return;
    setTimeout(() => {
      turn.current = 'now';
      drawMore((count) => count + 1);
    });
  });
  return shown;
}
