import type { RefObject } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import type { OverviewView } from '#features/cards/core';
import { scrollerOf } from '#ui_kit/lists';
import type { TileSizes } from './TileSizes';

/** Watches the heights of a board's drawn tiles, and keeps what the user looks at in its place when they change. */
export function useTileMeasuring(board: RefObject<HTMLElement | null>, view: OverviewView, sizes: TileSizes): void {
  const observed = useRef(new Set<Element>());
  const observer = useRef<ResizeObserver | null>(null);

  useLayoutEffect(() => {
    const { current } = board;
    if (!current) return;
    const created = new ResizeObserver((entries) => {
      const heights = new Map<string, number>();
      for (const { target, borderBoxSize } of entries) {
        const height = borderBoxSize[0]?.blockSize ?? 0;
        if (height && target instanceof HTMLElement) heights.set(target.dataset.row ?? '', height);
      }
      if (!heights.size) return;
      const keepPlace = holdPlace(
        current,
        entries.map((entry) => entry.target),
      );
      const isSurprise = sizes.measure(view, heights, current.clientWidth);
      if (isSurprise && keepPlace) queueMicrotask(keepPlace); // The tiles have moved by then, and nothing is painted yet.
    });
    observer.current = created;
    return () => created.disconnect();
  }, [board, view, sizes]);

  useLayoutEffect(() => {
    const tiles = new Set(board.current?.children);
    for (const tile of observed.current) if (!tiles.has(tile)) observer.current?.unobserve(tile);
    const added = [...tiles].filter((tile) => !observed.current.has(tile));
    for (const tile of added) observer.current?.observe(tile);
    // Laid out at once, further tiles leave the next frame only their painting. Where all are new, there is enough to do.
    if (added.length && added.length < tiles.size) void board.current?.clientHeight;
    observed.current = tiles;
  });
}

/**
 * Gives a function that scrolls the uppermost visible tile back to where it is now. Null when nothing that was measured
 * lies above it.
 */
function holdPlace(board: HTMLElement, measured: readonly Element[]): (() => void) | null {
  const scroller = scrollerOf(board);
  const { top } = scroller.getBoundingClientRect();
  if (!measured.some((tile) => tile.getBoundingClientRect().top < top)) return null;
  const tiles = [...board.children].map((tile) => ({ tile, box: tile.getBoundingClientRect() }));
  const first = tiles.filter(({ box }) => box.bottom > top).sort((a, b) => a.box.top - b.box.top)[0];
  return () => {
    const moved = first ? first.tile.getBoundingClientRect().top - first.box.top : 0;
    if (moved && first?.tile.isConnected) scroller.scrollTop += moved;
  };
}
