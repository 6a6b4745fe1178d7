import './SlidingPages.css';
import type { ComponentChild } from 'preact';
import { useEffect, useMemo, useRef, useState } from 'preact/hooks';
import { nextPaint } from '#ui_kit';

interface SlidingPagesProps {
  /** Pages are counted; the one shown has its neighbours beside it. */
  readonly shown: number;
  /** Always the same for a page; what changes on it are signals. */
  readonly renderPage: (page: number) => ComponentChild;
}

interface Place {
  readonly page: number;
  /** Pages stand in a row; this counts the places. */
  readonly slot: number;
}

const slideMillis = 300;

/**
 * Pages side by side. Another one slides in from its side, however far away it is. The neighbours are drawn one
 * after the other when nothing waits for them any more, so that a finger that moves the pages finds them there.
 */
export function SlidingPages({ shown: wanted, renderPage }: SlidingPagesProps) {
  const track = useRef<HTMLDivElement>(null);
  const places = useRef<{ current: Place; last: Place | null }>({ current: { page: wanted, slot: 0 }, last: null });
  const isSeen = useIsSeen(track);
  const [prepared, setPrepared] = useState({ page: Number.NaN, count: 0 });
  const shown = useDrawnPage(wanted, places.current.current.page);
  if (places.current.current.page !== shown) {
    const last = places.current.current;
    places.current = { current: { page: shown, slot: last.slot + Math.sign(shown - last.page) }, last };
  }
  const { current, last } = places.current;
  const isFar = last !== null && Math.abs(last.page - shown) > 1; // It stands where a neighbour belongs.
  const count = prepared.page === shown ? prepared.count : 0;
  const missing = [1, -1].filter((step) => last?.page !== shown + step);

  useEffect(() => {
    if (!isSeen || count === missing.length) return;
    let timer: ReturnType<typeof setTimeout>;
    let isOver = false;
    void nextPaint().then(() => {
      const pause = isFar && count === 0 ? slideMillis : 0;
      if (!isOver) timer = setTimeout(setPrepared, pause, { page: shown, count: count + 1 });
    });
    return () => {
      isOver = true;
      clearTimeout(timer);
    };
  }, [shown, isSeen, count]);

  // Whoever comes back finds the beginning.
  useEffect(() => {
    const timer = setTimeout(() => {
      for (const page of track.current?.querySelectorAll('.sliding-page[inert] > *') ?? []) page.scrollTo(0, 0);
    }, slideMillis);
    return () => clearTimeout(timer);
  }, [shown]);

  const neighbours = missing.slice(0, count).map((step) => ({ page: shown + step, slot: current.slot + step }));
  const drawn = [current, ...neighbours, ...(last && (!isFar || count === 0) ? [last] : [])];
  return (
    <div class="sliding-pages">
      <div ref={track} class="sliding-pages-track" style={{ '--slot': current.slot }}>
        {drawn
          .sort((a, b) => a.slot - b.slot)
          .map(({ page, slot }) => (
            <div key={page} class="sliding-page" style={{ '--slot': slot }} inert={page !== shown}>
              <SlidingPage page={page} renderPage={renderPage} />
            </div>
          ))}
      </div>
    </div>
  );
}

/** Is not drawn anew while it only moves. */
function SlidingPage({ page, renderPage }: Pick<SlidingPagesProps, 'renderPage'> & { readonly page: number }) {
  return <>{useMemo(() => renderPage(page), [page])}</>;
}

/** A neighbour is there at once; another page is drawn when what led to it is already on the screen. */
function useDrawnPage(wanted: number, shown: number): number {
  const [drawn, setDrawn] = useState(wanted);
  useEffect(() => {
    let isOver = false;
    void nextPaint().then(() => !isOver && setDrawn(wanted));
    return () => {
      isOver = true;
    };
  }, [wanted]);
  return drawn === wanted || Math.abs(wanted - shown) === 1 ? wanted : shown;
}

/** Whether the schedule with this element was ever on the screen; the week lies hidden there until the month folds. */
function useIsSeen(element: { readonly current: Element | null }): boolean {
  const [isSeen, setSeen] = useState(false);
  useEffect(() => {
    if (isSeen || !element.current) return;
    const observer = new IntersectionObserver((entries) => {
      if (entries.some(({ isIntersecting }) => isIntersecting)) setSeen(true);
    });
    observer.observe(element.current.closest('.schedule') ?? element.current);
    return () => observer.disconnect();
  }, [isSeen]);
  return isSeen;
}
