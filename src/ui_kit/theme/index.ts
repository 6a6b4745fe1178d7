export { AppColorPalette } from './AppColorPalette';
export { type AppThemePreference, applyTheme } from './applyTheme';
export { contrastRatio, luminance, mixColors } from './colorMath';
export { type Brightness, type ColorRole, type ThemeColors, themeColors } from './themeColors';
