export { animateOnce } from './animateOnce';
export { Button } from './buttons/Button';
export { CircularAddButton } from './buttons/CircularAddButton';
export { IconButton } from './buttons/IconButton';
export { IconLabelChip } from './buttons/IconLabelChip';
export { PasscodeDigitPad } from './buttons/PasscodeDigitPad';
export { ReferenceChip } from './buttons/ReferenceChip';
export { SelectionActionBar } from './buttons/SelectionActionBar';
export { CardPercentSlider } from './controls/CardPercentSlider';
export { Checkbox } from './controls/Checkbox';
export { SegmentedTabs } from './controls/SegmentedTabs';
export { Slider } from './controls/Slider';
export { Switch } from './controls/Switch';
export { drawAfterFrame, drawNow } from './drawAfterFrame';
export { ActivityIndicator } from './marks/ActivityIndicator';
export { EmptyState } from './marks/EmptyState';
export { Icon, type IconShape } from './marks/Icon';
export { PasscodeProgressDots } from './marks/PasscodeProgressDots';
export { ProgressBar } from './marks/ProgressBar';
export { SmallTagBadge } from './marks/SmallTagBadge';
export { ThreadAvatar } from './marks/ThreadAvatar';
export { nextPaint } from './nextPaint';
export { FadeThroughSwitcher } from './pages/FadeThroughSwitcher';
export { type FloatingOffset, FloatingPlace } from './pages/FloatingPlace';
export { Navigator, type OpenPage } from './pages/Navigator';
export { NavigatorView } from './pages/NavigatorView';
export { OneAtATime } from './pages/OneAtATime';
export { prepareOnce } from './pages/prepareOnce';
export {
  hideSnackBar,
  isMessageShown,
  showFloatingSnackBar,
  showTransientMessage,
  showUnaskedMessage,
} from './pages/SnackBar';
export { useReturnedFocus } from './pages/useReturnedFocus';
export { AppColorPaletteGrid } from './pickers/AppColorPaletteGrid';
export { CardColorPicker } from './pickers/CardColorPicker';
export { showColorPickerSheet } from './pickers/ColorPickerSheet';
export { colorName, colorNames } from './pickers/colorName';
export { DayTimeWheels } from './pickers/DayTimeWheels';
export { MonthDayGrid, WeekdayHeaderRow } from './pickers/MonthDayGrid';
export { MonthHeader } from './pickers/MonthHeader';
export { paletteName } from './pickers/paletteName';
export { pickCardColor } from './pickers/pickCardColor';
export { useChosenInView } from './pickers/useChosenInView';
export { Wheel } from './pickers/Wheel';
export { WheelGroup } from './pickers/WheelGroup';
export { WheelValue } from './pickers/WheelValue';
export { ChoiceList } from './rows/ChoiceList';
export { GroupedCard } from './rows/GroupedCard';
export { GroupedChoiceRow } from './rows/GroupedChoiceRow';
export { GroupedExpandableNote } from './rows/GroupedExpandableNote';
export { GroupedInfoButton } from './rows/GroupedInfoButton';
export { GroupedPageHeader } from './rows/GroupedPageHeader';
export { GroupedPageScaffold } from './rows/GroupedPageScaffold';
export { SettingsBanner } from './rows/SettingsBanner';
export { SettingsChoiceRow } from './rows/SettingsChoiceRow';
export { SettingsNote } from './rows/SettingsNote';
export { SettingsRow } from './rows/SettingsRow';
export { SettingsSection } from './rows/SettingsSection';
export { SettingsToggleRow } from './rows/SettingsToggleRow';
export { SettingsValueTable } from './rows/SettingsValueTable';
export { Unfolding } from './rows/Unfolding';
export { askChoice } from './sheets/askChoice';
export { askForLogin } from './sheets/askForLogin';
export { askForText } from './sheets/askForText';
export { BlockingNotice } from './sheets/BlockingNotice';
export { CardActionSheetFrame } from './sheets/CardActionSheetFrame';
export { confirmDestructiveAction } from './sheets/confirmDestructiveAction';
export { HelpSheet } from './sheets/HelpSheet';
export { showAnchoredPopover } from './sheets/Popover';
export { Sheet } from './sheets/Sheet';
export { type MenuEntry, showAnchoredPopupMenu } from './sheets/showAnchoredPopupMenu';
export { showNotice } from './sheets/showNotice';
export { textScale } from './textScale';
export {
  connectHaptics,
  hapticImpactIfEnabled,
  hapticSelectionIfEnabled,
  hapticTapIfEnabled,
  hasHaptics,
} from './touch/haptics';
export { Pressable } from './touch/Pressable';
export { pressedKey } from './touch/pressedKey';
export { holdMillis, usePressAndHold } from './touch/usePressAndHold';
export { isHandInUse, spendPress } from './touch/watchTaps';
export { usePartCount } from './usePartCount';
export { earlyText } from './writing/earlyText';
export { InlineEdit } from './writing/InlineEdit';
export { ItemSearchBar } from './writing/ItemSearchBar';
export { isWriting } from './writing/isWriting';
export { keepKeyboard } from './writing/keepKeyboard';
export { boxInApp, connectKeyboardInset, keyboardInset } from './writing/keyboardInset';
export { hasGoneOn, openKeyboardEarly, passEarlyText, typeEarlyText, untilWordEnds } from './writing/keyboardOpener';
export { LinkedText } from './writing/LinkedText';
export { hasLongLine, isLongText, nameFromText } from './writing/longTexts';
export { MarkedMatches, SearchMatchText, splitAtMatches } from './writing/SearchMatchText';
export { TextField } from './writing/TextField';
export { textSegments } from './writing/textSegments';
export { useFirstTapSelects } from './writing/useFirstTapSelects';
