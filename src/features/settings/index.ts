export { AddButtonSettings, type CardsAddButtonPosition, type FloatingOffset } from './AddButtonSettings';
export { AppearanceSettings } from './AppearanceSettings';
export { GlassSettings, type LiquidGlassMotionLevel, type LiquidGlassVisualStyle } from './GlassSettings';
export { InteractionSettings } from './InteractionSettings';
export { SettingsPage } from './SettingsPage';
export { showAppearance } from './showAppearance';
