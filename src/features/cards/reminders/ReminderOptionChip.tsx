import './ReminderOptionChip.css';
import type { ComponentChildren } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { Pressable } from '#ui_kit';

interface ReminderChipRowProps {
  readonly title: string;
  readonly children: ComponentChildren;
}

/** The choices of one calendar option; they scroll sideways beside their title. */
export function ReminderChipRow({ title, children }: ReminderChipRowProps) {
  const chips = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    const row = chips.current;
    const selected = row?.querySelector('[aria-checked=true]');
    if (row && selected) row.scrollLeft += middleOf(selected) - middleOf(row);
  }, []);

  return (
    <div class="reminder-chip-row" role="radiogroup" aria-label={title}>
      <span class="reminder-chip-row-title">{title}</span>
      <div ref={chips} class="reminder-chip-row-chips">
        {children}
      </div>
    </div>
  );
}

function middleOf(element: Element): number {
  const { left, right } = element.getBoundingClientRect();
  return (left + right) / 2;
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
