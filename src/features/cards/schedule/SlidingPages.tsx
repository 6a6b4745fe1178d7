import './SlidingPages.css';
import type { ComponentChild } from 'preact';
import { useEffect, useRef, useState } from 'preact/hooks';
import { nextPaint } from '#ui_kit';

interface SlidingPagesProps {
  /** Pages are counted; the one shown has its neighbours beside it. */
  readonly shown: number;
  readonly renderPage: (page: number, isShown: boolean) => ComponentChild;
}

interface Place {
  readonly page: number;
  /** Pages stand in a row; this counts the places. */
  readonly slot: number;
}

const slideMillis = 300;

/**
 * Pages side by side. Another one slides in from its side, however far away it is. The neighbours are drawn while
 * nothing waits for them, so that a finger that moves the pages finds them there.
 */
export function SlidingPages({ shown, renderPage }: SlidingPagesProps) {
  const places = useRef<{ current: Place; last: Place | null }>({ current: { page: shown, slot: 0 }, last: null });
  const [readyFor, setReadyFor] = useState<number | null>(null);
  if (places.current.current.page !== shown) {
    const last = places.current.current;
    places.current = { current: { page: shown, slot: last.slot + Math.sign(shown - last.page) }, last };
  }
  const { current, last } = places.current;

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    let isOver = false;
    const isNeighbour = !last || Math.abs(last.page - shown) === 1;
    void nextPaint().then(() => {
      if (!isOver) timer = setTimeout(setReadyFor, isNeighbour ? 0 : slideMillis, shown);
    });
    return () => {
      isOver = true;
      clearTimeout(timer);
    };
  }, [shown]);

  const neighbours = [-1, 1].map((step) => ({ page: shown + step, slot: current.slot + step }));
  const shownPlaces = [current, ...(readyFor === shown ? neighbours : last ? [last] : [])];
  return (
    <div class="sliding-pages">
      <div class="sliding-pages-track" style={{ '--slot': current.slot }}>
        {shownPlaces
          .sort((a, b) => a.slot - b.slot)
          .map(({ page, slot }) => (
            <div key={page} class="sliding-page" style={{ '--slot': slot }} inert={page !== shown}>
              {renderPage(page, page === shown)}
            </div>
          ))}
      </div>
    </div>
  );
}
