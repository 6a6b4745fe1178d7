import clear from 'icon:ic:round-alarm-off';
import { allTexts } from '#l10n/later';
import { IconButton } from '#ui_kit';
import { ScheduleEntry } from '../state/ScheduleEntry';
import type { ScheduleState } from '../state/ScheduleState';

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
      label={`${allTexts.value.reminderClear}: ${ScheduleEntry.title(entry)}`}
      onPress={() => void state.removeReminder(entry)}
    />
  );
}
