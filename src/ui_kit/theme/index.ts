export { AppColorPalette } from './AppColorPalette';
export { type AppThemePreference, applyTheme, hasFirstColors } from './applyTheme';
export { cardContrastColor } from './cardContrastColor';
export { clampAppearanceFractionDefaultHigh, clampAppearanceFractionDefaultLow } from './clampAppearanceFraction';
export { contrastRatio, luminance, mixColors } from './colorMath';
export { cssColor } from './cssColor';
export { type Brightness, type ColorRole, type ThemeColors, themeColors } from './themeColors';
