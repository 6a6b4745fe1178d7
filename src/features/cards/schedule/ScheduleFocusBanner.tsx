import './ScheduleFocusBanner.css';
import alarm from 'icon:ic:outline-alarm';
import close from 'icon:ic:round-close';
import { allTexts } from '#l10n/later';
import { Icon, IconButton } from '#ui_kit';
import { daysOfMonth, monthNumber } from './calendar/calendarGrid';
import type { ScheduleState } from './state/ScheduleState';
import { countDay } from './state/scheduleLists';

/** Says that only one card or one item is shown, and leads to everything. */
export function ScheduleFocusBanner({ state }: { readonly state: ScheduleState }) {
  const t = allTexts.value;
  const focus = state.focus.value;
  if (!focus) return null;
  return (
    <div class="schedule-focus">
      <Icon icon={alarm} size={20} />
      <div class="schedule-focus-texts">
        <p dir="auto" class="schedule-focus-title">
          {focus.title.trim() || (focus.itemId ? t.currentItem : t.currentNote)}
        </p>
        <p>{t.reminderCount(countShown(state))}</p>
      </div>
      <IconButton
        icon={close}
        iconSize={18}
        label={t.reminderShowAll}
        onPress={() => {
          state.focus.value = null;
        }}
      />
    </div>
  );
}

/** The reminders on all days of the month above. */
function countShown(state: ScheduleState): number {
  const now = state.days.now.value.micros / 1000;
  const days = daysOfMonth(monthNumber(state.shownMonth.value), state.settings.weekStart);
  return days.reduce((sum, day) => sum + countDay(state.entriesOn(day), now).open, 0);
}
