import icon from 'icon:ic:round-error-outline';
import { allTexts } from '#l10n/later';
import { ScheduleBanner } from '../rows/ScheduleBanner';
import type { ScheduleState } from '../state/ScheduleState';
import { OverdueTodosPage } from './OverdueTodosPage';

/** Leads from the schedule to what is overdue; without such todos there is nothing to see. */
export function OverdueTodosBanner({ state }: { readonly state: ScheduleState }) {
  const t = allTexts.value;
  const count = state.overdueTodos.value.length;
  if (count === 0) return null;
  const open = () => void state.services.navigator.push(() => <OverdueTodosPage state={state} />);
  const message = t.overdueTodoReminderCount(count);
  return <ScheduleBanner icon={icon} title={t.overdueTodosTitle} message={message} count={count} onPress={open} />;
}
