import { useMemo } from 'preact/hooks';
import { formatDayAndWeekday, shownLocale, texts } from '#l10n';
import type { Time } from '#platform';
import { DayTimeWheels } from '#ui_kit';
import type { ReminderDateTimeSheetState } from './ReminderDateTimeSheetState';

/** Day, hour and minute. */
export function ReminderWheels({ state }: { readonly state: ReminderDateTimeSheetState }) {
  const days = useMemo(() => state.days.map(dayText), [state, shownLocale.value]);
  return (
    <DayTimeWheels
      days={days}
      dayIndex={state.dayIndex.value}
      hour={state.hour.value}
      minute={state.minute.value}
      onTurnDay={(index) => state.turnDay(index)}
      onTurnHour={(hour) => state.turnHour(hour)}
      onTurnMinute={(minute) => state.turnMinute(minute)}
    />
  );
}

function dayText(day: Time, index: number): string {
  if (index === 0) return texts.value.dateToday;
  if (index === 1) return texts.value.tomorrow;
  return formatDayAndWeekday(day);
}
