import './ReminderOptionChip.css';
import type { ComponentChildren } from 'preact';
import { Pressable, useChosenInView } from '#ui_kit';

interface ReminderChipRowProps {
  readonly title: string;
  readonly chosen: unknown;
  readonly children: ComponentChildren;
}

/** The choices of one calendar option; they scroll sideways beside their title. */
export function ReminderChipRow({ title, chosen, children }: ReminderChipRowProps) {
  const chips = useChosenInView(chosen);
  return (
    <div class="reminder-chip-row" role="radiogroup" aria-label={title}>
      <span class="reminder-chip-row-title">{title}</span>
      <div ref={chips} class="reminder-chip-row-chips">
        {children}
      </div>
    </div>
  );
}

interface ReminderOptionChipProps {
  readonly label: string;
  readonly isSelected: boolean;
  readonly onPress: () => void;
}

export function ReminderOptionChip({ label, isSelected, onPress }: ReminderOptionChipProps) {
  return (
    <Pressable class="reminder-option-chip" role="radio" aria-checked={isSelected} onPress={onPress}>
      {label}
    </Pressable>
  );
}

export function ReminderPresetChip({ label, onPress }: { readonly label: string; readonly onPress: () => void }) {
  return (
    <Pressable class="reminder-preset-chip" onPress={onPress}>
      <span>{label}</span>
    </Pressable>
  );
}

interface ReminderTargetToggleProps {
  readonly isOn: boolean;
  readonly label: string;
  readonly onPress: () => void;
}

export function ReminderTargetToggle({ isOn, label, onPress }: ReminderTargetToggleProps) {
  return (
    <Pressable class="reminder-target-toggle" aria-pressed={isOn} onPress={onPress}>
      {label}
    </Pressable>
  );
}
