import calendar from 'icon:ic:outline-calendar-month';
import { allTexts } from '#l10n/later';
import { Checkbox, Icon } from '#ui_kit';
import type { ReminderDateTimeSheetState } from './ReminderDateTimeSheetState';
import { ReminderChipRow, ReminderOptionChip } from './ReminderOptionChip';

const noAlert = -1;
const alerts = [0, 5, 15, 30, 60, 1440];

/** What only an event of a calendar has. */
export function ReminderCalendarOptions({ state }: { readonly state: ReminderDateTimeSheetState }) {
  const t = allTexts.value;
  const { alertMinutesBefore, isAllDay } = state.schedule.value;
  // A chosen alert stands there always, also one that another device set.
  const offered = new Set([...(isAllDay ? [noAlert] : []), ...alerts, alertMinutesBefore]);
  return (
    <div class="reminder-calendar-options">
      <div class="reminder-calendar-head">
        <Icon icon={calendar} size={16} />
        <h3>{t.calendarSyncOptions}</h3>
        {/* biome-ignore lint/a11y/noLabelWithoutControl: The checkbox is the control. */}
        <label class="reminder-all-day">
          <Checkbox label={t.allDayEvent} checked={isAllDay} onChange={() => state.toggleAllDay()} />
          <span>{t.allDayEvent}</span>
        </label>
      </div>
      <ReminderChipRow title={t.reminderAlert} chosen={alertMinutesBefore}>
        {[...offered].map((minutes) => (
          <ReminderOptionChip
            key={minutes}
            label={alertText(minutes)}
            isSelected={minutes === alertMinutesBefore}
            onPress={() => state.setAlert(minutes)}
          />
        ))}
      </ReminderChipRow>
    </div>
  );
}

function alertText(minutes: number): string {
  const t = allTexts.value;
  const known: Readonly<Record<number, string>> = {
    [noAlert]: t.noAlert,
    0: t.alertAtStart,
    5: t.alertFiveMinutesBefore,
    15: t.alertFifteenMinutesBefore,
    30: t.alertThirtyMinutesBefore,
    60: t.alertOneHourBefore,
    1440: t.alertOneDayBefore,
  };
  return known[minutes] ?? t.alertMinutesBefore(minutes);
}
