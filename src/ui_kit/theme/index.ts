export { AppColorPalette } from './AppColorPalette';
export { type AppThemePreference, applyTheme, hasFirstColors } from './applyTheme';
export { cardContrastColor } from './cardContrastColor';
export { clampAppearanceFractionDefaultHigh, clampAppearanceFractionDefaultLow } from './clampAppearanceFraction';
export { cssColor } from './cssColor';
export { themeColors } from './themeColors';
