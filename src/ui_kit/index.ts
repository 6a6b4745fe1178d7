import '#ui_kit/theme'; // The measures come first in the style sheet.

export { askChoice, type Question } from './askChoice';
export { askForText } from './askForText';
export { Button } from './Button';
export { CardActionSheetFrame } from './CardActionSheetFrame';
export { confirmDestructiveAction } from './confirmDestructiveAction';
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
export { connectKeyboardInset, keyboardInset } from './keyboardInset';
export { type LayerKind, Navigator, type OpenPage } from './Navigator';
export { NavigatorView } from './NavigatorView';
export { showAnchoredPopover } from './Popover';
export { Pressable } from './Pressable';
export { SettingsRow } from './SettingsRow';
export { SettingsToggleRow } from './SettingsToggleRow';
export { Sheet } from './Sheet';
export { hideSnackBar, showFloatingSnackBar, showTransientMessage } from './SnackBar';
export { Switch } from './Switch';
export { type MenuEntry, showAnchoredPopupMenu } from './showAnchoredPopupMenu';
export { TextField } from './TextField';
