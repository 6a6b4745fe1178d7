import { Slider } from './Slider';

interface CardPercentSliderProps {
  readonly label: string;
  /** A fraction from 0.18 to 1. */
  readonly value: number;
  readonly onChange: (value: number) => void;
  readonly onCommit?: (value: number) => void;
}

/** How strongly a picture shows behind a card's text. */
export function CardPercentSlider({ label, value, onChange, onCommit }: CardPercentSliderProps) {
  const valueText = `${Math.round(Number((value * 100).toFixed(6)))}%`;
  return (
    <Slider
      label={label}
      min={0.18}
      max={1}
      step={0.005}
      value={value}
      valueText={valueText}
      onInput={onChange}
      {...(onCommit && { onCommit })}
    />
  );
}
