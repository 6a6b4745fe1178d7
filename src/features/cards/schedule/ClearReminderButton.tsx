/*
 * Shows the icon button that removes the reminder of one schedule entry through the shared state.
 * The entry's title is part of the label, which tells apart the buttons of several entries.
 */
import clear from 'icon:ic:round-alarm-off';
import { texts } from '#l10n';
import { IconButton } from '#ui_kit';
import { ScheduleEntry } from './ScheduleEntry';
import type { ScheduleState } from './ScheduleState';

interface ClearReminderButtonProps {
  readonly state: ScheduleState;
  readonly entry: ScheduleEntry;
}

export function ClearReminderButton({ state, entry }: ClearReminderButtonProps) {
  return (
    <IconButton
      class="schedule-clear"
      icon={clear}
      iconSize={18}
      label={`${texts.value.reminderClear}: ${ScheduleEntry.title(entry)}`}
      onPress={() => void state.removeReminder(entry)}
    />
  );
}
