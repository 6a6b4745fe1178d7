import { useMemo } from 'preact/hooks';
import { formatDate, shownLocale, texts } from '#l10n';
import type { Time } from '#platform';
import { Wheel, WheelGroup } from '#ui_kit';
import type { ReminderDateTimeSheetState } from './ReminderDateTimeSheetState';

const twoDigits = (_: unknown, index: number) => String(index).padStart(2, '0');
const hours = Array.from({ length: 24 }, twoDigits);
const minutes = Array.from({ length: 60 }, twoDigits);

/** Day, hour and minute. */
export function ReminderWheels({ state }: { readonly state: ReminderDateTimeSheetState }) {
  const t = texts.value;
  const days = useMemo(() => state.days.map(dayText), [state, shownLocale.value]);
  return (
    <div class="reminder-wheels">
      <WheelGroup>
        <Wheel
          label={t.reminderPresetsUnitDays}
          options={days}
          selectedIndex={state.dayIndex.value}
          onSelect={(index) => state.turnDay(index)}
        />
        <Wheel
          label={t.reminderPresetsUnitHours}
          options={hours}
          selectedIndex={state.hour.value}
          onSelect={(index) => state.turnHour(index)}
        />
        <Wheel
          label={t.reminderPresetsUnitMinutes}
          options={minutes}
          selectedIndex={state.minute.value}
          onSelect={(index) => state.turnMinute(index)}
        />
      </WheelGroup>
    </div>
  );
}

function dayText(day: Time, index: number): string {
  if (index === 0) return texts.value.dateToday;
  if (index === 1) return texts.value.tomorrow;
  return `${formatDate(day, 'MMMd')} ${formatDate(day, 'EEE')}`;
}
