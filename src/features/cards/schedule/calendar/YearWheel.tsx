/*
 * Keeps the scroll position of a row of years and the chosen year in step, in both directions. A
 * year from the caller scrolls the wheel in the layout effect, and a scroll by the user reports a
 * year through follow. Both share the year last set or reported, so that neither direction answers
 * the other.
 */
import './YearWheel.css';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { hapticSelectionIfEnabled, WheelValue } from '#ui_kit';

interface YearWheelProps {
  readonly label: string;
  readonly first: number;
  readonly last: number;
  readonly year: number;
  readonly onSelect: (year: number) => void;
}

/**
 * Years and scroll offsets are converted with this both ways, so each year has to take up exactly
 * this width.
 */
const yearWidth = 88;
const hapticPause = 80; // Milliseconds; a fast spin would only buzz.
const keySteps = { ArrowLeft: -1, ArrowDown: -1, ArrowRight: 1, ArrowUp: 1 };

/** Years side by side; the one in the middle counts. The browser spins and snaps them. */
export function YearWheel({ label, first, last, year, onSelect }: YearWheelProps) {
  const wheel = useRef<HTMLDivElement>(null);
  const shown = useRef<number | null>(null);
  const lastHaptic = useRef(0);
  /** While the wheel glides there by itself, the years on its way are not chosen. */
  const isGliding = useRef(false);
  const letGo = () => {
    isGliding.current = false;
  };

  useLayoutEffect(() => {
    // A year that follow has just reported comes back as the prop; scrolling to it would pull the
    // wheel out of the user's hand.
    if (shown.current === year) return;
    const behavior = shown.current === null ? 'instant' : 'smooth';
    isGliding.current = shown.current !== null;
    shown.current = year;
    wheel.current?.scrollTo({ left: (year - first) * yearWidth, behavior });
  }, [year]);

  const follow = (event: Event & { readonly currentTarget: HTMLElement }) => {
    // With first at 2000, an offset of 200 px is 2.27 widths and gives 2002. The result never
    // exceeds last.
    const next = Math.min(first + Math.round(event.currentTarget.scrollLeft / yearWidth), last);
    if (next === shown.current) isGliding.current = false;
    if (next === shown.current || isGliding.current) return;
    shown.current = next;
    onSelect(next);
    // The year is already reported here; only the haptic is left out when the last one was under
    // 80 ms ago.
    if (event.timeStamp - lastHaptic.current < hapticPause) return;
    lastHaptic.current = event.timeStamp;
    hapticSelectionIfEnabled();
  };

  return (
    <div ref={wheel} class="year-wheel keyed-wheel" dir="ltr" onScroll={follow} onPointerDown={letGo} onWheel={letGo}>
      <WheelValue
        label={label}
        text={`${year}`}
        index={year - first}
        count={last - first + 1}
        keySteps={keySteps}
        onSelect={(index) => onSelect(first + index)}
      />
      {Array.from({ length: last - first + 1 }, (_, index) => first + index).map((each) => (
        <button
          key={each}
          type="button"
          tabIndex={-1}
          aria-hidden="true"
          class="year-wheel-year"
          data-selected={each === year || undefined}
          onClick={() => wheel.current?.scrollTo({ left: (each - first) * yearWidth, behavior: 'smooth' })}
        >
          {each}
        </button>
      ))}
    </div>
  );
}
