import './MoveButtons.css';
import down from 'icon:ic:round-arrow-downward';
import up from 'icon:ic:round-arrow-upward';
import { useSignal } from '@preact/signals';
import { useState } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { IconButton, nextPaint } from '#ui_kit';
import { stepsOfRow } from './rowSteps';

interface MoveButtonsProps {
  /** A part of the row that they move. */
  readonly row: Element;
  /** What a screen reader calls the row, together with its new place. */
  readonly name: string;
}

/** Two arrows at the end of a row's menu, for whoever cannot drag it. They stay, because one place is often not enough. */
export function MoveButtons({ row, name }: MoveButtonsProps) {
  const [findStep] = useState(() => stepsOfRow(row));
  const place = useSignal('');
  const t = allTexts.value;
  const arrows = [
    { icon: up, label: t.moveUp, step: -1 },
    { icon: down, label: t.moveDown, step: 1 },
  ] as const;
  const move = async (step: 1 | -1) => {
    const next = findStep(step);
    if (!next) return;
    next.take();
    await nextPaint(); // The list has its new order then.
    place.value = t.oneOfSeveral(next.section ? `${next.section}: ${name}` : name, next.place, next.total);
  };
  return (
    <div class="move-buttons">
      {arrows.map(({ icon, label, step }) => (
        <IconButton
          key={step}
          icon={icon}
          label={label}
          aria-disabled={!findStep(step)} // One that is disabled loses the focus.
          onPress={() => void move(step)}
        />
      ))}
      <span class="visually-hidden" aria-live="polite">
        {place.value}
      </span>
    </div>
  );
}
