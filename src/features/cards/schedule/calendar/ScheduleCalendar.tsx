/*
 * Draws the calendar card: the month and the week lie in one fold, each as sliding pages, above a
 * button that asks the caller to fold. The shown month and the selected day come from the state
 * and are turned into page numbers, while row counts and the row of the selected week go to the
 * stylesheet as variables. One of the two looks is drawn first, and the other joins when the part
 * count exceeds 1.
 */
import './ScheduleCalendar.css';
import { untracked, useComputed } from '@preact/signals';
import { useMemo } from 'preact/hooks';
import { formatDate } from '#l10n';
import { allTexts } from '#l10n/later';
import { textScale, usePartCount } from '#ui_kit';
import { isWeekShown } from '../state/isWeekShown';
import type { ScheduleState } from '../state/ScheduleState';
import { CalendarPage } from './CalendarPage';
import { daysOfWeek, firstOfMonthNumber, monthNumber, weekNumber, weeksOfMonth } from './calendarGrid';
import { SlidingPages } from './SlidingPages';

interface ScheduleCalendarProps {
  readonly state: ScheduleState;
  readonly onFold: () => void;
}

/** The month, or the week of the selected day when it is folded. */
export function ScheduleCalendar({ state, onFold }: ScheduleCalendarProps) {
  const { weekStart } = state.settings;
  // Goes to aria-expanded as a signal, so that attribute can follow a fold by itself.
  const isUnfolded = useComputed(() => !state.settings.isWeekMode);
  const month = monthNumber(state.shownMonth.value);
  const week = weekNumber(state.selectedDay.value, weekStart);
  const rows = { '--rows': weeksOfMonth(month, weekStart) };
  // Read without subscribing, because it only decides which look comes first; once both are drawn
  // it makes no difference.
  const isWeekFirst = untracked(() => isWeekShown(state.settings));
  const hasBoth = usePartCount(2) > 1;
  // Counted from 0 in the grid of the month. With weeks from Sunday, August 2026 begins in the
  // week of July 26, so August 12 in the week of August 9 gives row 2.
  const shownRow = { '--shown-row': week - weekNumber(firstOfMonthNumber(month), weekStart) };

  // Measured once when the component mounts. Above 1.4 the weekday names shrink to the narrow
  // form.
  const hasLargeText = useMemo(() => textScale() > 1.4, []);

  return (
    <section class="schedule-calendar" data-turns="calendar">
      <div class="schedule-calendar-card schedule-folds" data-pull="1" style={rows}>
        <div class="schedule-calendar-content schedule-folds" data-pull="-1" style={rows}>
          <div class="schedule-calendar-month">
            <div class="schedule-calendar-weekdays" data-short={hasLargeText} aria-hidden="true">
              {daysOfWeek(0, weekStart).map((day) => (
                <span key={day.micros}>{formatDate(day, hasLargeText ? 'EEEEE' : 'EEE')}</span>
              ))}
            </div>
            <div class="schedule-calendar-pages">
              <div class="schedule-calendar-rows" style={shownRow}>
                {(hasBoth || !isWeekFirst) && (
                  <SlidingPages
                    shown={month}
                    renderPage={(number) => <CalendarPage state={state} look="month" number={number} />}
                  />
                )}
              </div>
            </div>
          </div>
          <div class="schedule-calendar-week" style={shownRow}>
            {(hasBoth || isWeekFirst) && (
              <SlidingPages
                shown={week}
                renderPage={(number) => <CalendarPage state={state} look="week" number={number} />}
              />
            )}
          </div>
        </div>
        <button
          type="button"
          class="schedule-calendar-handle"
          aria-label={allTexts.value.scheduleWholeMonth}
          aria-expanded={isUnfolded}
          onClick={onFold}
        />
      </div>
    </section>
  );
}
