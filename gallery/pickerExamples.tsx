import note from 'icon:ic:outline-sticky-note-2';
import { useSignal } from '@preact/signals';
import {
  AppColorPaletteGrid,
  Button,
  CardColorPicker,
  type Navigator,
  pickCardColor,
  showColorPickerSheet,
  Wheel,
  WheelGroup,
} from '#ui_kit';
import { CardIcon, pickCardIcon } from '#ui_kit/icons';
import { AppColorPalette } from '#ui_kit/theme';
import type { Examples } from './gallery';

const hours = Array.from({ length: 24 }, (_, hour) => String(hour).padStart(2, '0'));
const minutes = Array.from({ length: 60 }, (_, minute) => String(minute).padStart(2, '0'));

export function pickerExamples(navigator: Navigator): Examples {
  return {
    Palettes: () => {
      const palette = useSignal(AppColorPalette.parse('rose_pink'));
      return (
        <AppColorPaletteGrid
          label="Palette"
          selected={palette.value}
          onSelect={(chosen) => {
            palette.value = chosen;
          }}
        />
      );
    },
    'Card colours': () => {
      const color = useSignal(3);
      return (
        <CardColorPicker
          selected={color.value}
          onSelect={(chosen) => {
            color.value = chosen;
          }}
        />
      );
    },
    'Colour sheets': () => (
      <div class="gallery-line">
        <Button label="Card colour" look="tinted" onPress={() => pickCardColor(navigator, 2)} />
        <Button
          label="Any colour"
          look="tinted"
          onPress={() => showColorPickerSheet(navigator, 0xff5b9e97, 'See you at eight')}
        />
        <Button label="Icon" look="tinted" onPress={() => pickCardIcon(navigator, 'idea')} />
        <Button label="Emoji" look="tinted" onPress={() => pickCardIcon(navigator, 'emoji:🍕')} />
      </div>
    ),
    'Card icons': () => (
      <div class="gallery-line">
        {['auto', 'checklist', 'flight', 'emoji:🍕', 'unknown'].map((key) => (
          <CardIcon key={key} iconKey={key} usual={note} size={24} />
        ))}
      </div>
    ),
    Wheels: () => {
      const [hour, minute] = [useSignal(9), useSignal(30)];
      return (
        <WheelGroup>
          <Wheel
            label="Hour"
            options={hours}
            selectedIndex={hour.value}
            onSelect={(index) => {
              hour.value = index;
            }}
          />
          <Wheel
            label="Minute"
            options={minutes}
            selectedIndex={minute.value}
            onSelect={(index) => {
              minute.value = index;
            }}
          />
        </WheelGroup>
      );
    },
  };
}
