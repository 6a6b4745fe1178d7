import './CalendarPage.css';
import { computed } from '@preact/signals';
import type { VNode } from 'preact';
import { useEffect, useMemo, useRef } from 'preact/hooks';
import { formatDate, shownLocale, texts } from '#l10n';
import { Time } from '#platform';
import { usePartCount } from '#ui_kit';
import type { ScheduleState } from '../state/ScheduleState';
import { countDay, type DayCounts } from '../state/scheduleLists';
import { daysOfMonth, daysOfWeek, monthNumber } from './calendarGrid';
import { lunarDayLabel } from './lunarDayLabel';
import { selectDayByKey } from './selectDayByKey';

interface CalendarPageProps {
  readonly state: ScheduleState;
  readonly look: 'week' | 'month';
  /** The week or the month, as `calendarGrid` counts them. */
  readonly number: number;
}

const none = -1;
/** Few enough for a slow phone to draw between two frames; a page has all of them before it is in sight. */
const daysInPart = 14;

/** The days of a week or a month; dots tell what they have. It is drawn anew only when something on it changes. */
export function CalendarPage({ state, look, number }: CalendarPageProps) {
  const { weekStart, showsLunarCalendar } = state.settings;
  const days = useMemo(
    () => (look === 'week' ? daysOfWeek(number, weekStart) : daysOfMonth(number, weekStart)),
    [look, number, weekStart],
  );
  const placeOf = (day: Time) => days.findIndex(({ micros }) => micros === day.micros);
  // Other days ask for other answers, and `useComputed` would not hear of them.
  const [selected, today, counts] = useMemo(() => {
    return [
      computed(() => placeOf(state.selectedDay.value)),
      computed(() => placeOf(state.today.value)),
      computed(() => JSON.stringify(days.map((day) => countsOf(state, day)))),
    ] as const;
  }, [state, days]);
  const shownCounts = useMemo<readonly DayCounts[]>(() => JSON.parse(counts.value), [counts.value]);
  const partCount = usePartCount(Math.ceil(days.length / daysInPart));
  const page = useRef<HTMLDivElement>(null);
  const drawn = useRef<DrawnDay[]>([]);
  drawn.current = days.slice(0, partCount * daysInPart).map((day, place) => {
    const shown: ShownDay = {
      day,
      counts: shownCounts[place],
      isSelected: place === selected.value,
      isToday: place === today.value,
      isFocusable: place === (selected.value === none ? 0 : selected.value),
      isOutside: look === 'month' && monthNumber(day) !== number,
      hasWeekday: look === 'week',
      lunar: showsLunarCalendar ? lunarDayLabel(day, shownLocale.value === 'zh-Hant') : null,
    };
    const facts = `${shownLocale.value} ${JSON.stringify(shown)}`;
    const before = drawn.current[place];
    return before?.facts === facts ? before : { facts, element: renderDay(state, shown) };
  });

  // Out of sight the browser would leave all parts to the next layout, which takes a slow phone too long.
  useEffect(() => void page.current?.getBoundingClientRect(), [partCount]);

  return (
    <div ref={page} class="calendar-page" data-look={look}>
      {drawn.current.map(({ element }) => element)}
    </div>
  );
}

function countsOf(state: ScheduleState, day: Time): DayCounts {
  return countDay(state.entriesOn(day), state.days.now.value.micros / 1000);
}

interface ShownDay {
  readonly day: Time;
  readonly counts: DayCounts | undefined;
  readonly isSelected: boolean;
  readonly isToday: boolean;
  /** One day of them all is reached with the tab key, the others with the arrow keys. */
  readonly isFocusable: boolean;
  readonly isOutside: boolean;
  readonly hasWeekday: boolean;
  readonly lunar: string | null;
}

/** The same element again costs nothing. */
interface DrawnDay {
  readonly facts: string;
  readonly element: VNode;
}

/** No component of its own: forty of them would take a slow phone longer than all else here. */
function renderDay(state: ScheduleState, shown: ShownDay): VNode {
  const { day, counts, isSelected, isToday, isFocusable, isOutside, hasWeekday, lunar } = shown;
  const { open = 0, completed = 0 } = counts ?? {};
  const t = texts.value;
  const label = [`${formatDate(day, 'EEE')} ${formatDate(day, 'yMMMd')}`, lunar];
  if (open > 0) label.push(t.reminderCount(open));
  if (completed > 0) label.push(`${t.completed}: ${completed}`);
  return (
    <button
      key={day.micros}
      type="button"
      class="calendar-day"
      aria-label={label.filter(Boolean).join(', ')}
      aria-pressed={isSelected}
      aria-current={isToday ? 'date' : undefined}
      data-outside={isOutside || undefined}
      tabIndex={isFocusable ? 0 : -1}
      onClick={() => state.selectDay(day)}
      onKeyDown={(event) => selectDayByKey(state, event)}
    >
      <span
        class="calendar-day-number"
        data-weekday={hasWeekday ? formatDate(day, 'EEEEE') : undefined}
        data-lunar={lunar ?? undefined}
      >
        {Time.toDate(day).getDate()}
      </span>
      {(open > 0 || completed > 0 || hasWeekday) && (
        <span class="calendar-day-marks">
          {open > 0 && <span class="calendar-mark" />}
          {completed > 0 && <span class="calendar-mark" data-completed />}
        </span>
      )}
    </button>
  );
}
