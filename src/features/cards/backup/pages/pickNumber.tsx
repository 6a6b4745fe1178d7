import './pickNumber.css';
import { useSignal } from '@preact/signals';
import { useMemo } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { Button, type Navigator, Sheet, Wheel, WheelGroup } from '#ui_kit';

interface NumberQuestion {
  readonly title: string;
  readonly description: string;
  readonly current: number;
  readonly most: number;
  /** The chosen number in words. */
  readonly format: (value: number) => string;
}

/** Asks for a number from 1 on. */
export function pickNumber(navigator: Navigator, question: NumberQuestion): Promise<number | undefined> {
  return navigator.push<number>((page) => <NumberWheelPicker {...question} onClose={page.close} />, 'sheet');
}

interface NumberWheelPickerProps extends NumberQuestion {
  readonly onClose: (value?: number) => void;
}

function NumberWheelPicker({ title, description, current, most, format, onClose }: NumberWheelPickerProps) {
  const t = allTexts.value;
  const numbers = useMemo(() => Array.from({ length: most }, (_, index) => String(index + 1)), [most]);
  const index = useSignal(Math.min(Math.max(current, 1), most) - 1);
  return (
    <Sheet title={title} onClose={() => onClose()}>
      <p class="number-picker-value" aria-live="polite">
        {format(index.value + 1)}
      </p>
      <WheelGroup>
        <Wheel
          label={title}
          options={numbers}
          selectedIndex={index.value}
          onSelect={(selected) => {
            index.value = selected;
          }}
        />
      </WheelGroup>
      <p class="number-picker-description">{description}</p>
      <Button isWide label={t.commonSave} onPress={() => onClose(index.value + 1)} />
    </Sheet>
  );
}
