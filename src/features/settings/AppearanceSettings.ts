import { type Preferences, Setting } from '#platform';
import { AppColorPalette, type AppThemePreference } from '#ui_kit/theme';

const paletteKey = 'app_color_palette';
const theme = Setting.choice('app_theme_preference_v1', 'light', 'system', 'dark');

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
    return theme.read(this.preferences);
  }

  setThemePreference(preference: AppThemePreference): void {
    if (preference !== this.themePreference) theme.write(this.preferences, preference);
  }
}
