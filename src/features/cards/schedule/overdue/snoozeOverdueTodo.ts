import { reminderGlanceText } from '#features/cards/reminders';
import type { OverdueTodo } from '#features/cards/reminders/store';
import { Time } from '#platform';
import type { ScheduleState } from '../state/ScheduleState';
import { snoozeTime } from '../state/snoozeTime';
import { askOverdueSnooze } from './OverdueSnoozeSheet';

/** Asks what is to become of the reminder, and does it. */
export async function snoozeOverdueTodo({ services, overdueActions }: ScheduleState, todo: OverdueTodo): Promise<void> {
  const now = services.clock.now();
  const originalTime = snoozeTime('originalTime', Time.fromDate(new Date(todo.at)), now);
  const choice = await askOverdueSnooze(services.navigator, reminderGlanceText(originalTime, now, false));
  if (choice === 'custom') await overdueActions.snoozeUntilChosen(todo);
  else if (choice === 'ignore') await overdueActions.skip(todo);
  else if (choice) await overdueActions.snooze(todo, choice);
}
