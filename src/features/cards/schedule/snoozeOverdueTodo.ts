import type { OverdueTodo } from '#features/cards/reminders';
import { askOverdueSnooze } from './OverdueSnoozeSheet';
import type { ScheduleState } from './ScheduleState';

/** Asks what is to become of the reminder, and does it. */
export async function snoozeOverdueTodo({ services, overdueActions }: ScheduleState, todo: OverdueTodo): Promise<void> {
  const choice = await askOverdueSnooze(services.navigator);
  if (choice === 'custom') await overdueActions.snoozeUntilChosen(todo);
  else if (choice === 'ignore') await overdueActions.skip(todo);
  else if (choice) await overdueActions.snooze(todo, choice);
}
