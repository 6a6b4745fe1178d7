import './Wheel.css';
import { useLayoutEffect, useMemo, useRef } from 'preact/hooks';
import { animateOnce } from './animateOnce';
import { hapticSelectionIfEnabled } from './haptics';

interface WheelProps {
  /** What is chosen. */
  readonly label: string;
  /** The same array as long as it holds the same texts. */
  readonly options: readonly string[];
  readonly selectedIndex: number;
  /** The user turned the wheel. */
  readonly onSelect: (index: number) => void;
}

const rowHeight = 42;
const hapticPause = 80; // Milliseconds; a fast spin would only buzz.

/** A column of options that is turned until the wanted one stands in the middle. The browser spins and snaps it. */
export function Wheel({ label, options, selectedIndex, onSelect }: WheelProps) {
  const wheel = useRef<HTMLDivElement>(null);
  const strip = useRef<HTMLDivElement>(null);
  const shownIndex = useRef<number | null>(null);
  const lastHaptic = useRef(0);

  useLayoutEffect(() => {
    const element = wheel.current;
    if (!element || shownIndex.current === selectedIndex) return;
    const isOpening = shownIndex.current === null;
    shownIndex.current = selectedIndex;
    const before = element.scrollTop;
    element.scrollTop = selectedIndex * rowHeight;
    const distance = element.scrollTop - before;
    if (strip.current && !isOpening) {
      animateOnce(strip.current, { transform: [`translateY(${distance}px)`, 'none'] }, 220);
    }
  }, [selectedIndex]);

  const follow = (event: Event & { readonly currentTarget: HTMLElement }) => {
    const index = Math.round(event.currentTarget.scrollTop / rowHeight);
    if (index === shownIndex.current || index < 0 || index >= options.length) return;
    shownIndex.current = index;
    onSelect(index);
    if (event.timeStamp - lastHaptic.current < hapticPause) return;
    lastHaptic.current = event.timeStamp;
    hapticSelectionIfEnabled();
  };

  const turnByKey = (event: KeyboardEvent) => {
    const step = { ArrowUp: -1, ArrowDown: 1, PageUp: -5, PageDown: 5 }[event.key];
    if (!step) return;
    event.preventDefault();
    onSelect(Math.min(Math.max(selectedIndex + step, 0), options.length - 1));
  };

  // A turn of the wheel leaves the hundreds of options as they are.
  const rows = useMemo(
    () =>
      options.map((option, index) => (
        <button
          key={option}
          type="button"
          tabIndex={-1}
          class="wheel-option"
          onClick={() => wheel.current?.scrollTo({ top: index * rowHeight, behavior: 'smooth' })}
        >
          {option}
        </button>
      )),
    [options],
  );

  return (
    <div
      ref={wheel}
      class="wheel"
      role="spinbutton"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={options.length - 1}
      aria-valuenow={selectedIndex}
      aria-valuetext={options[selectedIndex] ?? ''}
      onScroll={follow}
      onKeyDown={turnByKey}
    >
      <div class="wheel-clip">
        <div ref={strip}>{rows}</div>
      </div>
    </div>
  );
}
