import './CardColorPicker.css';
import check from 'icon:f7:checkmark';
import none from 'icon:ic:outline-block';
import { texts } from '#l10n';
import { Icon } from './Icon';
import { Pressable } from './Pressable';

interface CardColorPickerProps {
  /** 0 is no colour, 1 to 11 are the colours of cards. */
  readonly selected: number;
  readonly onSelect: (index: number) => void;
}

const indexes = Array.from({ length: 12 }, (_, index) => index);

export function CardColorPicker({ selected, onSelect }: CardColorPickerProps) {
  return (
    <div class="card-color-picker" role="radiogroup" aria-label={texts.value.color}>
      {indexes.map((index) => (
        <Pressable
          key={index}
          role="radio"
          aria-checked={index === selected}
          aria-label={index ? `${texts.value.color} ${index}` : texts.value.none}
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
