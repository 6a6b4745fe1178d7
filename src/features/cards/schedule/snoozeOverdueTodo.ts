import { reminderGlanceText } from '#features/cards/reminders';
import type { OverdueTodo } from '#features/cards/reminders/store';
import { Time } from '#platform';
import { askOverdueSnooze } from './OverdueSnoozeSheet';
import type { ScheduleState } from './ScheduleState';
import { snoozeTime } from './snoozeTime';

/** Asks what is to become of the reminder, and does it. */
export async function snoozeOverdueTodo({ services, overdueActions }: ScheduleState, todo: OverdueTodo): Promise<void> {
  const now = services.clock.now();
  const originalTime = snoozeTime('originalTime', Time.fromDate(new Date(todo.at)), now);
  const choice = await askOverdueSnooze(services.navigator, reminderGlanceText(originalTime, now, false));
  if (choice === 'custom') await overdueActions.snoozeUntilChosen(todo);
  else if (choice === 'ignore') await overdueActions.skip(todo);
  else if (choice) await overdueActions.snooze(todo, choice);
}
