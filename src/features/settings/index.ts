export { AddButtonSettings } from './AddButtonSettings';
export { AppearanceSettings } from './AppearanceSettings';
export { FontSettings } from './FontSettings';
export { GlassSettings } from './GlassSettings';
export { InteractionSettings } from './InteractionSettings';
export { SettingsPage } from './SettingsPage';
export { showAppearance } from './showAppearance';
