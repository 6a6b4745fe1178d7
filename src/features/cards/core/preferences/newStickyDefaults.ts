import type { Preferences, Time } from '#platform';
import { normalizeCardColorIndex, paletteIndexFromNumber } from '../records/cardColors';

type NewStickyColorMode = 'noColor' | 'random' | 'fixed';
type NewStickyIconMode = 'auto' | 'randomEmoji' | 'randomIcon';

const colorModeKey = 'cards_new_note_default_color_mode_v1';
const fixedColorKey = 'cards_new_note_default_fixed_color_v1';
const iconModeKey = 'cards_new_note_default_icon_mode_v1';
const colorModeTexts = { noColor: 'no_color', random: 'random', fixed: 'fixed' } as const;
const iconModeTexts = { auto: 'auto', randomEmoji: 'random_emoji', randomIcon: 'random_icon' } as const;

/** The colour and icon that new notes begin with, as the user chose them in the settings. */
export const newStickyDefaults = {
  colorMode(preferences: Preferences): NewStickyColorMode {
    const stored = preferences.getText(colorModeKey);
    return stored === 'no_color' ? 'noColor' : stored === 'fixed' ? 'fixed' : 'random';
  },
  saveColorMode: (preferences: Preferences, mode: NewStickyColorMode) =>
    preferences.setText(colorModeKey, colorModeTexts[mode]),

  fixedColor: (preferences: Preferences) => preferences.getInteger(fixedColorKey),
  saveFixedColor: (preferences: Preferences, index: number) => preferences.setInteger(fixedColorKey, index),

  iconMode(preferences: Preferences): NewStickyIconMode {
    const stored = preferences.getText(iconModeKey);
    return stored === 'random_emoji' ? 'randomEmoji' : stored === 'random_icon' ? 'randomIcon' : 'auto';
  },
  saveIconMode: (preferences: Preferences, mode: NewStickyIconMode) =>
    preferences.setText(iconModeKey, iconModeTexts[mode]),

  /** The colour of a note created at this time. */
  colorIndex(preferences: Preferences, time: Time): number {
    switch (newStickyDefaults.colorMode(preferences)) {
      case 'noColor':
        return 0;
      case 'random':
        return paletteIndexFromNumber(time.micros % 1000);
      case 'fixed':
        return normalizeCardColorIndex(newStickyDefaults.fixedColor(preferences) ?? 1) || 1;
    }
  },
};
