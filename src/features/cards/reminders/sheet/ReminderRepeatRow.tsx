import { ReminderRepeat } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import type { ReminderDateTimeSheetState } from './ReminderDateTimeSheetState';
import { ReminderChipRow, ReminderOptionChip } from './ReminderOptionChip';

/** Always in sight: choosing a series turns the calendar on, which it needs. */
export function ReminderRepeatRow({ state }: { readonly state: ReminderDateTimeSheetState }) {
  const t = allTexts.value;
  const labels: Readonly<Record<ReminderRepeat, string>> = {
    never: t.repeatNever,
    daily: t.repeatEveryDay,
    weekly: t.repeatEveryWeek,
    biweekly: t.repeatEveryTwoWeeks,
    monthly: t.repeatEveryMonth,
    yearly: t.repeatEveryYear,
  };
  return (
    <div class="reminder-repeat">
      <ReminderChipRow title={t.reminderRepeat} chosen={state.repeat.value}>
        {ReminderRepeat.values.map((value) => (
          <ReminderOptionChip
            key={value}
            label={labels[value]}
            isSelected={value === state.repeat.value}
            onPress={() => state.setRepeat(value)}
          />
        ))}
      </ReminderChipRow>
    </div>
  );
}
