/*
 * Renders the month grid and the week strip together and lets the week mode decide which one
 * responds. Both take their position from the shared state: the month from the shown month, the
 * week from the selected day. Each is turned into a running number, from which the sliding pages
 * render their neighbours.
 */
import './ScheduleCalendar.css';
import { formatDate, texts } from '#l10n';
import { CalendarPage } from './CalendarPage';
import { daysOfWeek, monthNumber, weekNumber } from './calendarGrid';
import type { ScheduleState } from './ScheduleState';
import { SlidingPages } from './SlidingPages';

interface ScheduleCalendarProps {
  readonly state: ScheduleState;
  /**
   * Called by the handle, which does not change the mode itself.
   */
  readonly onFold: () => void;
}

/** The month, or the week of the selected day when it is folded. */
export function ScheduleCalendar({ state, onFold }: ScheduleCalendarProps) {
  const { isWeekMode, weekStart } = state.settings;
  // The first day of the week matters here: a Sunday falls into another week when weeks begin on
  // Monday than when they begin on Sunday.
  const week = weekNumber(state.selectedDay.value, weekStart);

  // The folded part stays in the page but is `inert`, so it takes neither focus nor presses.
  return (
    <section class="schedule-calendar" data-turns="calendar">
      <div class="schedule-calendar-card schedule-folds" data-pull="1">
        <div class="schedule-calendar-content schedule-folds" data-pull="-1">
          <div class="schedule-calendar-month" inert={isWeekMode}>
            <div class="schedule-calendar-weekdays" aria-hidden="true">
              {daysOfWeek(0, weekStart).map((day) => (
                <span key={day.micros}>{formatDate(day, 'EEE')}</span>
              ))}
            </div>
            <div class="schedule-calendar-pages">
              <SlidingPages
                shown={monthNumber(state.shownMonth.value)}
                renderPage={(month) => <CalendarPage state={state} look="month" number={month} />}
              />
            </div>
          </div>
          <div class="schedule-calendar-week" inert={!isWeekMode}>
            <SlidingPages
              shown={week}
              renderPage={(number) => <CalendarPage state={state} look="week" number={number} />}
            />
          </div>
        </div>
        <button
          type="button"
          class="schedule-calendar-handle"
          aria-label={texts.value.scheduleWholeMonth}
          aria-expanded={!isWeekMode}
          onClick={onFold}
        />
      </div>
    </section>
  );
}
