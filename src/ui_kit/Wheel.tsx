import './Wheel.css';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { hapticSelectionIfEnabled } from './haptics';

interface WheelProps {
  /** What is chosen. */
  readonly label: string;
  readonly options: readonly string[];
  readonly selectedIndex: number;
  readonly onSelect: (index: number) => void;
}

const rowHeight = 40;
const hapticPause = 80; // Milliseconds; a fast spin would only buzz.

/** A column of options that is turned until the wanted one stands in the middle. The browser spins and snaps it. */
export function Wheel({ label, options, selectedIndex, onSelect }: WheelProps) {
  const wheel = useRef<HTMLDivElement>(null);
  const shownIndex = useRef(selectedIndex);
  const lastHaptic = useRef(0);

  useLayoutEffect(() => {
    const element = wheel.current;
    if (!element || Math.round(element.scrollTop / rowHeight) === selectedIndex) return;
    element.scrollTop = selectedIndex * rowHeight;
    shownIndex.current = selectedIndex;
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

  return (
    <div class="wheel">
      <div
        ref={wheel}
        class="wheel-options"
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
        {options.map((option, index) => (
          <button
            key={option}
            type="button"
            tabIndex={-1}
            class="wheel-option"
            data-selected={index === selectedIndex}
            onClick={() => wheel.current?.scrollTo({ top: index * rowHeight, behavior: 'smooth' })}
          >
            {option}
          </button>
        ))}
      </div>
    </div>
  );
}
