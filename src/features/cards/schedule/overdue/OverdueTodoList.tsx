import { type OverdueTodo, overdueTodoKey } from '#features/cards/reminders/store';
import { allTexts } from '#l10n/later';
import { hapticImpactIfEnabled } from '#ui_kit';
import { type ListGestures, useListGestures } from '#ui_kit/lists';
import { useGrowingCount } from '../rows/useGrowingCount';
import type { ScheduleState } from '../state/ScheduleState';
import { OverdueTodoRow } from './OverdueTodoRow';
import { snoozeOverdueTodo } from './snoozeOverdueTodo';

/** Of the row's width; beyond it, letting go puts the todo off. */
const threshold = 0.22;

interface OverdueTodoListProps {
  readonly state: ScheduleState;
  readonly todos: readonly OverdueTodo[];
}

export function OverdueTodoList({ state, todos }: OverdueTodoListProps) {
  const count = useGrowingCount(todos.length);
  const snooze = (key: string) => {
    const todo = todos.find((each) => overdueTodoKey(each) === key);
    if (todo) void snoozeOverdueTodo(state, todo);
  };
  const list = useListGestures<HTMLUListElement>(swipeToSnooze(snooze));
  return (
    <ul ref={list} class="overdue-list" aria-label={allTexts.value.overdueTodosTitle}>
      {todos.slice(0, count).map((todo) => (
        <OverdueTodoRow key={overdueTodoKey(todo)} state={state} todo={todo} />
      ))}
    </ul>
  );
}

/** The row follows the finger and always springs back. */
function swipeToSnooze(onSnooze: (id: string) => void): ListGestures {
  const isFarEnough = (row: HTMLElement, distance: number) => -distance > row.offsetWidth * threshold;
  return {
    onSwipeMove({ row, distance }) {
      const content = row.querySelector<HTMLElement>('.overdue-row-content');
      const isArmed = isFarEnough(row, distance);
      if (isArmed && row.dataset.moving !== 'armed') hapticImpactIfEnabled();
      row.dataset.moving = isArmed ? 'armed' : 'free';
      if (content)
        content.style.transform = `translateX(calc(${Math.min(0, distance)}px * var(--inline-direction, 1)))`;
    },
    onSwipeEnd({ id, row, distance }) {
      delete row.dataset.moving;
      row.querySelector<HTMLElement>('.overdue-row-content')?.style.removeProperty('transform');
      if (isFarEnough(row, distance)) onSnooze(id);
    },
    onMenu: onSnooze,
  };
}
