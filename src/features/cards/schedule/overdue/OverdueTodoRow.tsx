import './OverdueTodoRow.css';
import circle from 'icon:ic:baseline-radio-button-unchecked';
import snooze from 'icon:ic:round-snooze';
import { useComputed } from '@preact/signals';
import { type OverdueTodo, overdueTodoKey } from '#features/cards/reminders/store';
import { priorityColor } from '#features/cards/todos';
import { allTexts } from '#l10n/later';
import { ActivityIndicator, Icon, Pressable } from '#ui_kit';
import type { ScheduleState } from '../state/ScheduleState';
import { overdueTexts } from './overdueTexts';
import { snoozeOverdueTodo } from './snoozeOverdueTodo';

interface OverdueTodoRowProps {
  readonly state: ScheduleState;
  readonly todo: OverdueTodo;
}

/** The circle ends it, a tap opens it, and a swipe towards the side where lines begin puts it off. */
export function OverdueTodoRow({ state, todo }: OverdueTodoRowProps) {
  const { services, overdueActions } = state;
  const { cardId, item } = todo.reminder;
  const key = overdueTodoKey(todo);
  const isBusy = useComputed(() => overdueActions.busyKeys.value.has(key)).value; // The other rows stay as they are.
  const shown = overdueTexts(services, todo);
  const t = allTexts.value;
  const priority = item?.priority ?? 'none';
  return (
    <li class="overdue-row" data-row={key} data-busy={isBusy}>
      <Pressable
        class="overdue-row-snooze"
        aria-label={`${t.snoozeAction}: ${shown.title}`}
        onPress={() => void snoozeOverdueTodo(state, todo)}
      >
        <span>{t.snoozeAction}</span>
        <Icon icon={snooze} size={18} />
      </Pressable>
      <div class="overdue-row-content">
        {isBusy ? (
          <span class="overdue-row-circle">
            <ActivityIndicator />
          </span>
        ) : (
          <Pressable
            class="overdue-row-circle"
            aria-label={`${t.overdueMarkComplete}: ${shown.title}`}
            onPress={() => void overdueActions.complete(todo)}
          >
            <Icon icon={circle} size={24} />
          </Pressable>
        )}
        <Pressable
          feedback="fill"
          class="overdue-row-texts"
          onPress={() => void services.openItem(cardId, item?.id ?? null)}
        >
          <span class="overdue-row-head">
            <span dir="auto" class="overdue-row-title">
              {shown.title}
            </span>
            {priority !== 'none' && (
              <span class="overdue-row-priority" style={{ '--priority': priorityColor(priority) }}>
                {shown.priority}
              </span>
            )}
          </span>
          <span class="overdue-row-facts">
            <bdi class="overdue-row-card">{shown.card}</bdi>
            <span class="overdue-row-time">{shown.time}</span>
            <span class="overdue-row-age">{shown.overdue}</span>
          </span>
        </Pressable>
      </div>
    </li>
  );
}
