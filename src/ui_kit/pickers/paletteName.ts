import type { ShownTexts } from '#l10n';
import { allTexts } from '#l10n/later';
import type { AppColorPalette } from '#ui_kit/theme';

const names: Readonly<Record<string, keyof ShownTexts>> = {
  fresh_teal: 'paletteMistyCeladon',
  indigo: 'paletteWisteria',
  warm_slate: 'paletteSandalwood',
  ocean_blue: 'paletteInkBlue',
  sage_green: 'palettePineGreen',
  obsidian_gold: 'paletteAmber',
  chestnut: 'paletteChestnut',
  rose_pink: 'paletteRosePink',
  mint: 'paletteMint',
  frost_blue: 'paletteFrostBlue',
  aurora_glass: 'paletteAuroraGlass',
  graphite_rose: 'paletteGraphiteRose',
  copper_cyan: 'paletteCopperCyan',
  salt_lime: 'paletteSaltLime',
};

/** What a colour palette is called in the shown language. */
export function paletteName(palette: AppColorPalette): string {
  const name = names[palette.id];
  return String(name ? allTexts.value[name] : palette.id);
}
