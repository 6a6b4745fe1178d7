import './MonthDayGrid.css';
import { firstWeekday, formatDate } from '#l10n';
import { addDays, isSameDay, Time } from '#platform';
import { Pressable } from '../touch/Pressable';

interface MonthDayGridProps {
  /** The first day of the month. */
  readonly month: Time;
  readonly today: Time;
  /** Days of the month that hold something; only they can be chosen. */
  readonly markedDays: ReadonlySet<number>;
  readonly onSelect: (day: number) => void;
}

/** One month of a calendar. */
export function MonthDayGrid({ month, today, markedDays, onSelect }: MonthDayGridProps) {
  const { days, blankDays } = monthShape(month);
  const name = formatDate(month, 'yMMMM');
  return (
    <section class="month-day-grid" aria-label={name}>
      <h2 class="month-day-grid-title">{name}</h2>
      <div class="month-day-grid-days">
        {Array.from({ length: days }, (_, index) => {
          const day = index + 1;
          const date = addDays(month, index);
          const attributes = {
            class: 'month-day',
            style: index === 0 ? { gridColumnStart: blankDays + 1 } : {},
            'aria-current': isSameDay(date, today) ? ('date' as const) : undefined,
          };
          if (!markedDays.has(day))
            return (
              <span {...attributes} aria-disabled="true">
                {day}
              </span>
            );
          return (
            <Pressable {...attributes} aria-label={formatDate(date, 'yMMMd')} onPress={() => onSelect(day)}>
              {day}
            </Pressable>
          );
        })}
      </div>
    </section>
  );
}

/** The names of the weekdays above the columns of `MonthDayGrid`. */
export function WeekdayHeaderRow() {
  const sunday = Time.fromDate(new Date(2023, 0, 1 + firstWeekday()));
  return (
    <div class="weekday-header-row" aria-hidden="true">
      {Array.from({ length: 7 }, (_, index) => (
        <span>{formatDate(addDays(sunday, index), 'EEEEE')}</span>
      ))}
    </div>
  );
}

/** How many days a month has and how many places stay empty before the first. */
function monthShape(month: Time): { readonly days: number; readonly blankDays: number } {
  const first = Time.toDate(month);
  const days = new Date(first.getFullYear(), first.getMonth() + 1, 0).getDate();
  return { days, blankDays: (first.getDay() - firstWeekday() + 7) % 7 };
}
