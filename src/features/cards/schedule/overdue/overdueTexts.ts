import { passedMinutes, reminderGlanceText } from '#features/cards/reminders';
import type { OverdueTodo } from '#features/cards/reminders/store';
import { allTexts } from '#l10n/later';
import { minuteMillis, Time } from '#platform';
import { ScheduleEntry } from '../state/ScheduleEntry';
import type { ScheduleServices } from '../state/ScheduleState';

interface OverdueTexts {
  readonly title: string;
  readonly card: string;
  readonly priority: string;
  /** "Yesterday 09:00" */
  readonly time: string;
  /** "3h overdue" */
  readonly overdue: string;
}

/** What the user reads of an overdue todo. Whoever calls it in a computed value follows the time, too. */
export function overdueTexts(
  { clock, noteSettings }: Pick<ScheduleServices, 'clock' | 'noteSettings'>,
  todo: OverdueTodo,
): OverdueTexts {
  passedMinutes.value;
  const { reminder, at } = todo;
  const now = clock.now();
  return {
    title: ScheduleEntry.title({ ...todo, kind: 'todoReminder' }),
    card: reminder.cardTitle.trim() || allTexts.value.untitledNote,
    priority: noteSettings.todoPriorityLabels(reminder.cardId)[reminder.item?.priority ?? 'none'],
    time: reminderGlanceText(Time.fromDate(new Date(at)), now, false),
    overdue: overdueText(Time.toMillis(now) - at),
  };
}

function overdueText(millis: number): string {
  const t = allTexts.value;
  const minutes = Math.floor(millis / minuteMillis);
  const hours = Math.floor(minutes / 60);
  if (hours < 1) return t.overdueMinutes(Math.max(1, minutes));
  return hours < 24 ? t.overdueHours(hours) : t.overdueDays(Math.floor(hours / 24));
}
