import calendar from 'icon:ic:round-calendar-month';
import { allTexts } from '#l10n/later';
import { Icon, Pressable } from '#ui_kit';
import { ScheduleEntry } from '../state/ScheduleEntry';
import type { ScheduleState } from '../state/ScheduleState';
import { ClearReminderButton } from './ClearReminderButton';
import { RepeatMark } from './RepeatMark';

interface ScheduleAllDayEntryProps {
  readonly state: ScheduleState;
  readonly entry: ScheduleEntry;
}

/** Something that lasts the whole day. */
export function ScheduleAllDayEntry({ state, entry }: ScheduleAllDayEntryProps) {
  const { cardId, item } = entry.reminder;
  return (
    <li class="schedule-all-day-entry">
      <Pressable
        feedback="fill"
        class="schedule-all-day-open"
        onPress={() => void state.services.openItem(cardId, item?.id ?? null)}
      >
        <Icon icon={calendar} size={18} />
        <bdi class="schedule-all-day-title">{ScheduleEntry.title(entry)}</bdi>
        {ScheduleEntry.isRepeating(entry) && <RepeatMark size={14} />}
        <span class="schedule-all-day-label">{allTexts.value.allDay}</span>
      </Pressable>
      <ClearReminderButton state={state} entry={entry} />
    </li>
  );
}
