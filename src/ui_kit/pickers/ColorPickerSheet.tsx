import './ColorPickerSheet.css';
import { useSignal } from '@preact/signals';
import { texts } from '#l10n';
import { cardContrastColor, cssColor } from '#ui_kit/theme';
import { Button } from '../buttons/Button';
import type { Navigator, OpenPage } from '../pages/Navigator';
import { Sheet } from '../sheets/Sheet';
import { HsvColor } from './HsvColor';

/** Lets the user choose any colour; `sample` is shown on it. Colours are numbers of the form 0xAARRGGBB. */
export function showColorPickerSheet(navigator: Navigator, color: number, sample: string): Promise<number | undefined> {
  return navigator.push<number>((page) => <ColorPickerSheet color={color} sample={sample} page={page} />, 'sheet');
}

interface ColorPickerSheetProps {
  readonly color: number;
  readonly sample: string;
  readonly page: OpenPage<number>;
}

function ColorPickerSheet({ color, sample, page }: ColorPickerSheetProps) {
  const chosen = useSignal(HsvColor.fromArgb(color));
  const { hue, saturation, value } = chosen.value;
  const argb = HsvColor.toArgb(chosen.value);
  const change = (part: Partial<HsvColor>) => {
    chosen.value = { ...chosen.value, ...part };
  };
  const css = cssColor(argb);
  return (
    <Sheet title={texts.value.customColor} onClose={() => page.close()}>
      <div class="color-picker" style={{ '--chosen': css, '--on-chosen': cardContrastColor(css), '--hue': hue }}>
        <p class="color-picker-sample">{sample}</p>
        <PlaceField
          class="color-picker-tones"
          label={texts.value.color}
          x={saturation}
          y={1 - value}
          onMove={(x, y) => change({ saturation: x, value: 1 - y })}
        />
        <PlaceField
          class="color-picker-hues"
          label={texts.value.customColor}
          x={hue / 360}
          y={0.5}
          onMove={(x) => change({ hue: x * 360 })}
        />
        <div class="color-picker-actions">
          <Button label={texts.value.commonCancel} look="tinted" onPress={() => page.close()} />
          <Button label={texts.value.commonDone} onPress={() => page.close(argb)} />
        </div>
      </div>
    </Sheet>
  );
}

interface PlaceFieldProps {
  readonly class: string;
  readonly label: string;
  /** Where the mark stands, from 0 to 1. */
  readonly x: number;
  readonly y: number;
  readonly onMove: (x: number, y: number) => void;
}

/** An area whose mark follows the finger; the arrow keys move it too. */
function PlaceField({ class: name, label, x, y, onMove }: PlaceFieldProps) {
  const within = (part: number) => Math.min(Math.max(part, 0), 1);
  const follow = (event: PointerEvent & { readonly currentTarget: HTMLElement }) => {
    if (event.buttons === 0) return;
    if (event.type === 'pointerdown') event.currentTarget.setPointerCapture(event.pointerId);
    const box = event.currentTarget.getBoundingClientRect();
    onMove(within((event.clientX - box.left) / box.width), within((event.clientY - box.top) / box.height));
  };
  const step = (event: KeyboardEvent) => {
    const [right, down] =
      { ArrowLeft: [-1, 0], ArrowRight: [1, 0], ArrowUp: [0, -1], ArrowDown: [0, 1] }[event.key] ?? [];
    if (right === undefined || down === undefined) return;
    event.preventDefault();
    onMove(within(x + right / 50), within(y + down / 50));
  };
  return (
    <div
      class={`color-picker-field ${name}`}
      role="slider"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(x * 100)}
      onPointerDown={follow}
      onPointerMove={follow}
      onKeyDown={step}
    >
      <span class="color-picker-mark" style={{ left: `${x * 100}%`, top: `${y * 100}%` }} />
    </div>
  );
}
