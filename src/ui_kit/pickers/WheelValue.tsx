import './WheelValue.css';

interface WheelValueProps {
  /** What is chosen. */
  readonly label: string;
  /** How the option in the middle reads. */
  readonly text: string;
  readonly index: number;
  readonly count: number;
  /** How far each key turns the wheel. */
  readonly keySteps: Readonly<Record<string, number>>;
  readonly onSelect: (index: number) => void;
}

/** Screen readers go through more than 40 values in leaps. */
const reach = 19;

/**
 * What keys and screen readers turn: the first child of a `keyed-wheel`. They turn a field of the browser's own by one option, but
 * a box that scrolls by nearly all that is seen of it.
 */
export function WheelValue({ label, text, index, count, keySteps, onSelect }: WheelValueProps) {
  const turnByKey = (event: KeyboardEvent) => {
    const step = { Home: -count, End: count }[event.key] ?? keySteps[event.key];
    if (!step) return;
    event.preventDefault();
    onSelect(Math.min(Math.max(index + step, 0), count - 1));
  };
  return (
    <input
      type="range"
      class="wheel-value"
      aria-label={label}
      aria-valuetext={text}
      min={Math.max(index - reach, 0)}
      max={Math.min(index + reach, count - 1)}
      step={1}
      value={index}
      onInput={(event) => onSelect(event.currentTarget.valueAsNumber)}
      onKeyDown={turnByKey}
    />
  );
}
