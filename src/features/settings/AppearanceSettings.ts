import type { Preferences } from '#platform';
import { AppColorPalette, type AppThemePreference } from '#ui_kit/theme';

const paletteKey = 'app_color_palette';
const themeKey = 'app_theme_preference_v1';

/** The colours that the user chose. What reads a setting here is shown anew when it changes. */
export class AppearanceSettings {
  constructor(private readonly preferences: Preferences) {}

  get palette(): AppColorPalette {
    return AppColorPalette.parse(this.preferences.getText(paletteKey));
  }

  setPalette(palette: AppColorPalette): void {
    if (palette !== this.palette) this.preferences.setText(paletteKey, palette.id);
  }

  get themePreference(): AppThemePreference {
    const text = this.preferences.getText(themeKey);
    return text === 'system' || text === 'dark' ? text : 'light';
  }

  setThemePreference(preference: AppThemePreference): void {
    if (preference !== this.themePreference) this.preferences.setText(themeKey, preference);
  }
}
