import './Slider.css';
import { hapticSelectionIfEnabled } from '../touch/haptics';

interface SliderProps {
  readonly label: string;
  readonly min: number;
  readonly max: number;
  readonly step: number;
  readonly value: number;
  /** The value as people read it, such as "56 px". */
  readonly valueText: string;
  /** Follows the finger. */
  readonly onInput: (value: number) => void;
  /** The finger has left; the moment to store the value. */
  readonly onCommit?: (value: number) => void;
}

/** A labelled value on a line. */
export function Slider({ label, min, max, step, value, valueText, onInput, onCommit }: SliderProps) {
  return (
    <label class="slider">
      <span class="slider-label">{label}</span>
      <output class="slider-value" dir="auto">
        {valueText}
      </output>
      <input
        type="range"
        class="slider-input"
        style={{ '--slider-place': `${((value - min) / (max - min)) * 100}%` }}
        min={min}
        max={max}
        step={step}
        value={value}
        aria-label={label} // The label element names the output, which comes first.
        aria-valuetext={valueText}
        onInput={(event) => {
          hapticSelectionIfEnabled();
          onInput(event.currentTarget.valueAsNumber);
        }}
        onChange={(event) => onCommit?.(event.currentTarget.valueAsNumber)}
      />
    </label>
  );
}
