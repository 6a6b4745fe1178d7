/*
 * Offers the seven weekdays as radio buttons and reports the pressed one; the choice stays with
 * the caller, who hands it back as weekStart.
 */
import './ScheduleWeekStartPicker.css';
import { formatDate } from '#l10n';
import { allTexts } from '#l10n/later';
import { Time } from '#platform';
import { Pressable } from '#ui_kit';

interface ScheduleWeekStartPickerProps {
  /** Counted from Sunday as 0. */
  readonly weekStart: number;
  readonly onSelect: (weekday: number) => void;
}

/**
 * The order on the screen, Monday first. January 1, 2023 was a Sunday, so 1 + weekday finds a date
 * with the right name: 3 gives January 4, a Wednesday.
 */
const weekdays = [1, 2, 3, 4, 5, 6, 0];

export function ScheduleWeekStartPicker({ weekStart, onSelect }: ScheduleWeekStartPickerProps) {
  return (
    <div class="week-start-picker" role="radiogroup" aria-label={allTexts.value.scheduleWeekStartsOn}>
      {weekdays.map((weekday) => (
        <Pressable
          key={weekday}
          role="radio"
          aria-checked={weekday === weekStart}
          class="week-start-day"
          onPress={() => onSelect(weekday)}
        >
          {formatDate(Time.fromDate(new Date(2023, 0, 1 + weekday)), 'EEE')}
        </Pressable>
      ))}
    </div>
  );
}
