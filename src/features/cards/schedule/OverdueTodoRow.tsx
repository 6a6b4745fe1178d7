import './OverdueTodoRow.css';
import circle from 'icon:ic:baseline-radio-button-unchecked';
import snooze from 'icon:ic:round-snooze';
import type { OverdueTodo } from '#features/cards/reminders';
import { priorityColor } from '#features/cards/todos';
import { texts } from '#l10n';
import { ActivityIndicator, Icon, Pressable } from '#ui_kit';
import type { OverdueTexts } from './overdueTexts';

interface OverdueTodoRowProps {
  /** The row's name among its list's gestures. */
  readonly id: string;
  readonly todo: OverdueTodo;
  /**
   * Strings already prepared for display; the row itself only picks the colour of the priority.
   */
  readonly shown: OverdueTexts;
  /** It is about to be done, and leaves. */
  readonly isBusy: boolean;
  readonly onOpen: () => void;
  readonly onComplete: () => void;
  /**
   * Called by the button only; a swipe reaches the list through its gestures, not through this
   * callback.
   */
  readonly onSnooze: () => void;
}

/** The circle ends it, a tap opens it, and a swipe towards the side where lines begin puts it off. */
export function OverdueTodoRow({ id, todo, shown, isBusy, onOpen, onComplete, onSnooze }: OverdueTodoRowProps) {
  const t = texts.value;
  // A reminder without an item has no priority, and `none` shows no badge.
  const priority = todo.reminder.item?.priority ?? 'none';
  // While busy, a spinner replaces the circle, so completing cannot be pressed a second time;
  // opening and snoozing stay in place.
  return (
    <li class="overdue-row" data-row={id} data-busy={isBusy}>
      <Pressable class="overdue-row-snooze" aria-label={`${t.snoozeAction}: ${shown.title}`} onPress={onSnooze}>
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
            onPress={onComplete}
          >
            <Icon icon={circle} size={24} />
          </Pressable>
        )}
        <Pressable feedback="fill" class="overdue-row-texts" onPress={onOpen}>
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
