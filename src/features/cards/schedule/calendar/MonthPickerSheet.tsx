import './MonthPickerSheet.css';
import today from 'icon:ic:round-calendar-today';
import { useState } from 'preact/hooks';
import { formatDate } from '#l10n';
import { allTexts } from '#l10n/later';
import type { Time } from '#platform';
import { IconButton, type OpenPage, Pressable, Sheet } from '#ui_kit';
import type { ScheduleServices } from '../state/ScheduleState';
import { firstOfMonthNumber, monthNumber } from './calendarGrid';
import { YearWheel } from './YearWheel';

interface MonthPickerSheetProps {
  /** Months as `calendarGrid` counts them. */
  readonly current: number;
  readonly thisMonth: number;
  readonly page: OpenPage<Time>;
}

const firstYear = 2000;
const lastYear = 2050;

/** The first day of the chosen month; undefined when none was chosen. */
export function pickMonth({ navigator, clock }: ScheduleServices, current: Time): Promise<Time | undefined> {
  const thisMonth = monthNumber(clock.now());
  return navigator.push<Time>(
    (page) => <MonthPickerSheet current={monthNumber(current)} thisMonth={thisMonth} page={page} />,
    'sheet',
  );
}

function MonthPickerSheet({ current, thisMonth, page }: MonthPickerSheetProps) {
  const t = allTexts.value;
  const [shown, show] = useState(current);
  const year = Math.min(Math.max(Math.floor(shown / 12), firstYear), lastYear);
  return (
    <Sheet
      title={t.chooseMonth}
      action={
        shown !== thisMonth && (
          <IconButton icon={today} iconSize={20} label={t.dateToday} onPress={() => show(thisMonth)} />
        )
      }
      onClose={() => page.close()}
    >
      <div class="month-picker">
        <YearWheel
          label={t.year}
          first={firstYear}
          last={lastYear}
          year={year}
          onSelect={(next) => show(next * 12 + (shown % 12))}
        />
        <div class="month-picker-months">
          {Array.from({ length: 12 }, (_, index) => year * 12 + index).map((month) => (
            <Pressable
              key={month % 12}
              class="month-picker-month"
              aria-pressed={month === shown}
              aria-current={month === thisMonth ? 'date' : undefined}
              aria-label={`${formatDate(firstOfMonthNumber(month), 'MMM')} ${year}`}
              onPress={() => page.close(firstOfMonthNumber(month))}
            >
              {formatDate(firstOfMonthNumber(month), 'MMM')}
            </Pressable>
          ))}
        </div>
      </div>
    </Sheet>
  );
}
