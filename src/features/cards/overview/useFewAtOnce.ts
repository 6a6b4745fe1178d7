import { useLayoutEffect, useRef, useState } from 'preact/hooks';
import { nextPaint } from '#ui_kit';

/** As many tiles as a slow phone makes between two frames; in a place that has none yet, more. */
const tilesAtOnce = { screenful: 8, more: 2 };

/**
 * The first screenful comes at once. Later, of the wanted tiles, those drawn already and a few more, the nearest first; the
 * others follow frame by frame.
 */
export function useFewAtOnce<Tile extends { readonly id: string }>(
  wanted: readonly Tile[],
  distanceOf: (id: string) => number,
): readonly Tile[] {
  const drawn = useRef<ReadonlySet<string>>(new Set());
  const frame = useRef({ count: 0, isFull: false }).current;
  const [, drawMore] = useState(0);
  const isMore = wanted.some(({ id }) => drawn.current.has(id));
  const many = drawn.current.size ? tilesAtOnce.screenful : wanted.length;
  const most = isMore ? Math.max(0, tilesAtOnce.more - frame.count) : many;
  const missing = wanted.filter(({ id }) => !drawn.current.has(id));
  const late = missing.toSorted((a, b) => distanceOf(a.id) - distanceOf(b.id)).slice(most);
  const lateIds = new Set(late.map(({ id }) => id));
  const shown = late.length ? wanted.filter(({ id }) => !lateIds.has(id)) : wanted;

  useLayoutEffect(() => {
    drawn.current = new Set(shown.map(({ id }) => id));
    const isWaiting = frame.count > 0;
    frame.count += missing.length - late.length;
    frame.isFull = late.length > 0;
    if (isWaiting || !frame.count) return;
    void nextPaint().then(() => {
      frame.count = 0;
      if (frame.isFull) drawMore((count) => count + 1);
    });
  });
  return shown;
}
