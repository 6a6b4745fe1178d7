import '#ui_kit/theme'; // The measures come first in the style sheet.

export { Button } from './Button';
export { GroupedCard } from './GroupedCard';
export { GroupedExpandableNote } from './GroupedExpandableNote';
export { GroupedInfoButton } from './GroupedInfoButton';
export {
  connectHaptics,
  hapticImpactIfEnabled,
  hapticSelectionIfEnabled,
  hapticTapIfEnabled,
} from './haptics';
export { Icon, type IconShape } from './Icon';
export { IconButton } from './IconButton';
export { type LayerKind, Navigator, type OpenPage } from './Navigator';
export { NavigatorView } from './NavigatorView';
export { Pressable } from './Pressable';
export { SettingsRow } from './SettingsRow';
export { SettingsToggleRow } from './SettingsToggleRow';
export { Switch } from './Switch';
