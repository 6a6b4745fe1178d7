import { type OverdueTodo, overdueTodoKey } from '#features/cards/reminders';
import { texts } from '#l10n';
import { hapticImpactIfEnabled } from '#ui_kit';
import { type ListGestures, useListGestures } from '#ui_kit/lists';
import { askOverdueSnooze } from './OverdueSnoozeSheet';
import { OverdueTodoRow } from './OverdueTodoRow';
import { overdueTexts } from './overdueTexts';
import type { ScheduleState } from './ScheduleState';

/** Of the row's width; beyond it, letting go puts the todo off. */
const threshold = 0.22;

interface OverdueTodoListProps {
  readonly state: ScheduleState;
  readonly todos: readonly OverdueTodo[];
}

export function OverdueTodoList({ state, todos }: OverdueTodoListProps) {
  const { services, overdueActions } = state;
  const snooze = async (todo: OverdueTodo | undefined) => {
    const choice = todo && (await askOverdueSnooze(services.navigator));
    if (!choice) return;
    if (choice === 'custom') await overdueActions.snoozeUntilChosen(todo);
    else if (choice === 'ignore') await overdueActions.skip(todo);
    else await overdueActions.snooze(todo, choice);
  };
  const list = useListGestures<HTMLUListElement>(
    swipeToSnooze((id) => void snooze(todos.find((todo) => overdueTodoKey(todo) === id))),
  );
  return (
    <ul ref={list} class="overdue-list" aria-label={texts.value.overdueTodosTitle}>
      {todos.map((todo) => {
        const { cardId, item } = todo.reminder;
        // One key serves the gestures, the lookup after a swipe and the busy check, so all must
        // use the same function.
        const key = overdueTodoKey(todo);
        return (
          <OverdueTodoRow
            key={key}
            id={key}
            todo={todo}
            shown={overdueTexts(services, todo)}
            isBusy={overdueActions.busyKeys.value.has(key)}
            onOpen={() => void services.openItem(cardId, item?.id ?? null)}
            onComplete={() => void overdueActions.complete(todo)}
            onSnooze={() => void snooze(todo)}
          />
        );
      })}
    </ul>
  );
}

/** The row follows the finger and always springs back. */
function swipeToSnooze(onSnooze: (id: string) => void): ListGestures {
  // Distances towards the snooze side are negative: a row 400 pixels wide is armed beyond -88.
  const isFarEnough = (row: HTMLElement, distance: number) => -distance > row.offsetWidth * threshold;
  return {
    onSwipeMove({ row, distance }) {
      const content = row.querySelector<HTMLElement>('.overdue-row-content');
      const isArmed = isFarEnough(row, distance);
      // Felt once per crossing, not on each move; going back below the threshold arms it anew.
      if (isArmed && row.dataset.moving !== 'armed') hapticImpactIfEnabled();
      row.dataset.moving = isArmed ? 'armed' : 'free';
      if (content)
        content.style.transform = `translateX(calc(${Math.min(0, distance)}px * var(--inline-direction, 1)))`;
    },
    onSwipeEnd({ id, row, distance }) {
      // The row is put back before the threshold counts, so it returns also when the sheet is
      // dismissed.
      delete row.dataset.moving;
      row.querySelector<HTMLElement>('.overdue-row-content')?.style.removeProperty('transform');
      if (isFarEnough(row, distance)) onSnooze(id);
    },
    onMenu: onSnooze,
  };
}
