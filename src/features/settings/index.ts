export { AddButtonSettings, type CardsAddButtonPosition, type FloatingOffset } from './AddButtonSettings';
export { AppearanceSettings } from './AppearanceSettings';
export { FontSettings } from './FontSettings';
export { GlassSettings, type LiquidGlassMotionLevel, type LiquidGlassVisualStyle } from './GlassSettings';
export { InteractionSettings } from './InteractionSettings';
export { SettingsPage } from './SettingsPage';
export type { SettingsServices } from './SettingsServices';
export { showAppearance } from './showAppearance';
