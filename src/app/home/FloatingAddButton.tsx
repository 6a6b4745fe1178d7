import './FloatingAddButton.css';
import type { AddButtonSettings } from '#features/settings';
import { CircularAddButton, FloatingPlace, keyboardInset } from '#ui_kit';

interface FloatingAddButtonProps {
  readonly settings: AddButtonSettings;
  readonly label: string;
  readonly onPress: () => void;
}

/** The button for a new card, wherever the user dragged it. It leaves its place to the keyboard. */
export function FloatingAddButton({ settings, label, onPress }: FloatingAddButtonProps) {
  if (keyboardInset.value > 0) return null;
  const diameter = settings.floatingDiameter;
  return (
    <FloatingPlace
      class="floating-add-button"
      data-first-frame
      offset={settings.floatingOffset}
      diameter={diameter}
      onMove={(offset) => settings.setFloatingAddButtonOffset(offset)}
    >
      <CircularAddButton label={label} diameter={diameter} onPress={onPress} />
    </FloatingPlace>
  );
}
