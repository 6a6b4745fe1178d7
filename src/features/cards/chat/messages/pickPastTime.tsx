import { useSignal } from '@preact/signals';
import { useMemo } from 'preact/hooks';
import { formatDate, formatDayAndWeekday, texts } from '#l10n';
import { addDays, daysBetween, startOfDay, Time } from '#platform';
import { Button, DayTimeWheels, type Navigator, type OpenPage, Sheet } from '#ui_kit';

/** A wheel goes this far back; whoever wants more opens it once more. */
const daysBack = 366;

/** Asks for a day and a time up to now, or up to the present choice if that is later. Undefined when it stays. */
export function pickPastTime(navigator: Navigator, title: string, chosen: Time, now: Time): Promise<Time | undefined> {
  const latest = chosen.micros > now.micros ? chosen : now;
  return navigator.push<Time>(
    (page) => <PastTimeSheet title={title} chosen={chosen} latest={latest} now={now} page={page} />,
    'sheet',
  );
}

interface PastTimeSheetProps {
  readonly title: string;
  readonly chosen: Time;
  readonly latest: Time;
  readonly now: Time;
  readonly page: OpenPage<Time>;
}

function PastTimeSheet({ title, chosen, latest, now, page }: PastTimeSheetProps) {
  const t = texts.value;
  const first = startOfDay(addDays(chosen, -daysBack));
  const lastDay = daysBetween(first, latest);
  const [start, end] = [Time.toDate(chosen), Time.toDate(latest)];
  const day = useSignal(daysBack);
  const hour = useSignal(start.getHours());
  const minute = useSignal(start.getMinutes());
  const days = useMemo(
    () => Array.from({ length: lastDay + 1 }, (_, index) => dayText(addDays(first, index), now)),
    [first.micros, lastDay],
  );

  // Of the last day only what has passed can be chosen.
  const isLastDay = day.value === lastDay;
  const lastHour = isLastDay ? end.getHours() : 23;
  const shownHour = Math.min(hour.value, lastHour);
  const lastMinute = isLastDay && shownHour === lastHour ? end.getMinutes() : 59;
  const shownMinute = Math.min(minute.value, lastMinute);

  const close = () => {
    const date = Time.toDate(addDays(first, day.value));
    date.setHours(shownHour, shownMinute, 0, 0);
    const isSame = date.getTime() === new Date(start).setSeconds(0, 0); // The seconds order messages of one minute.
    page.close(isSame ? chosen : Time.fromDate(date));
  };
  const select = (signal: typeof day) => (index: number) => {
    signal.value = index;
  };
  return (
    <Sheet
      title={title}
      action={<Button look="plain" label={t.commonDone} onPress={close} />}
      onClose={() => page.close()}
    >
      <DayTimeWheels
        days={days}
        dayIndex={day.value}
        hour={shownHour}
        minute={shownMinute}
        lastHour={lastHour}
        lastMinute={lastMinute}
        onTurnDay={select(day)}
        onTurnHour={select(hour)}
        onTurnMinute={select(minute)}
      />
    </Sheet>
  );
}

function dayText(day: Time, now: Time): string {
  const { dateToday, dateYesterday } = texts.value;
  const age = daysBetween(day, now);
  if (age === 0) return dateToday;
  if (age === 1) return dateYesterday;
  const isThisYear = Time.toDate(day).getFullYear() === Time.toDate(now).getFullYear();
  return isThisYear ? formatDayAndWeekday(day) : formatDate(day, 'yMMMd');
}
