import './CardColorPicker.css';
import check from 'icon:f7:checkmark';
import none from 'icon:ic:outline-block';
import { useMemo } from 'preact/hooks';
import { texts } from '#l10n';
import { Icon } from '../marks/Icon';
import { Pressable } from '../touch/Pressable';
import { colorNames } from './colorName';

interface CardColorPickerProps {
  /** 0 is no colour, 1 to 11 are the colours of cards. */
  readonly selected: number;
  readonly onSelect: (index: number) => void;
}

const indexes = Array.from({ length: 12 }, (_, index) => index);

export function CardColorPicker({ selected, onSelect }: CardColorPickerProps) {
  const names = useMemo(() => colorNames(indexes.map(colorByDay)), [texts.value]);
  return (
    <div class="card-color-picker" role="radiogroup" aria-label={texts.value.color}>
      {indexes.map((index) => (
        <Pressable
          key={index}
          role="radio"
          aria-checked={index === selected}
          aria-label={index ? names[index] : texts.value.none}
          class="card-color-swatch"
          style={{ '--swatch': `var(--color-card-${index})` }}
          onPress={() => onSelect(index)}
        >
          {index === selected ? <Icon icon={check} size={18} /> : index === 0 && <Icon icon={none} size={18} />}
        </Pressable>
      ))}
    </div>
  );
}

/** The light one of the two that the palette has: a colour keeps its name at night. */
function colorByDay(index: number): number {
  const colors = getComputedStyle(document.documentElement).getPropertyValue(`--color-card-${index}`);
  return Number.parseInt(/#([\da-f]{6})/i.exec(colors)?.[1] ?? '0', 16);
}
