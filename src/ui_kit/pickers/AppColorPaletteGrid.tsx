import './AppColorPaletteGrid.css';
import check from 'icon:f7:checkmark';
import { AppColorPalette } from '#ui_kit/theme';
import { Icon } from '../marks/Icon';
import { Pressable } from '../touch/Pressable';
import { paletteName } from './paletteName';

interface AppColorPaletteGridProps {
  readonly label: string;
  readonly selected: AppColorPalette;
  readonly onSelect: (palette: AppColorPalette) => void;
}

/** The colour palettes as round swatches, each in the tone that it has in the present light. */
export function AppColorPaletteGrid({ label, selected, onSelect }: AppColorPaletteGridProps) {
  return (
    <div class="palette-grid-frame">
      <div class="palette-grid" role="radiogroup" aria-label={label}>
        {AppColorPalette.all.map((palette) => (
          <Pressable
            key={palette.id}
            role="radio"
            aria-checked={palette === selected}
            class="palette-swatch"
            style={{ '--swatch': `light-dark(${palette.light.primary}, ${palette.dark.primary})` }}
            onPress={() => onSelect(palette)}
          >
            <span class="palette-swatch-circle">{palette === selected && <Icon icon={check} size={22} />}</span>
            <span class="palette-swatch-name">{paletteName(palette)}</span>
          </Pressable>
        ))}
      </div>
    </div>
  );
}
