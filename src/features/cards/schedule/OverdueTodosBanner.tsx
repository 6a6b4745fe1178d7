import './OverdueTodosBanner.css';
import chevron from 'icon:ic:round-chevron-right';
import overdue from 'icon:ic:round-error-outline';
import { texts } from '#l10n';
import { Icon, Pressable } from '#ui_kit';
import { OverdueTodosPage } from './OverdueTodosPage';
import type { ScheduleState } from './ScheduleState';

/** Leads from the schedule to what is overdue; without such todos there is nothing to see. */
export function OverdueTodosBanner({ state }: { readonly state: ScheduleState }) {
  const t = texts.value;
  const count = state.overdueTodos.value.length;
  // Zero renders nothing at all, not an empty banner.
  if (count === 0) return null;
  const open = () => void state.services.navigator.push(() => <OverdueTodosPage state={state} />);
  return (
    <Pressable feedback="fill" class="overdue-banner" onPress={open}>
      <span class="overdue-banner-icon">
        <Icon icon={overdue} size={18} />
      </span>
      <span class="overdue-banner-texts">
        <span class="overdue-banner-title">{t.overdueTodosTitle}</span>
        <span class="overdue-banner-message">{t.overdueTodoReminderCount(count)}</span>
      </span>
      <span class="overdue-banner-count" aria-hidden="true">
        {count}
      </span>
      <Icon icon={chevron} size={22} isMirrored />
    </Pressable>
  );
}
