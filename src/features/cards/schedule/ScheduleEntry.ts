import type { StoredReminder } from '#features/cards/core';
import { texts } from '#l10n';

/** In the order in which they stand at the same time. */
export type ScheduleEntryKind = 'threadReminder' | 'todoReminder' | 'completedTodo';

/** One thing that has its place on a day. */
export interface ScheduleEntry {
  readonly kind: ScheduleEntryKind;
  /** The card, and the item if it is about one. The reminder of a completed todo is usually gone. */
  readonly reminder: StoredReminder;
  /** When it comes, or when the todo was ticked, in milliseconds since 1970. */
  readonly at: number;
}

export const ScheduleEntry = {
  /** It has a day, and no time on it. */
  isAllDay({ kind, reminder }: ScheduleEntry): boolean {
    return kind !== 'completedTodo' && reminder.reminderToCalendar && (reminder.recurrenceRule?.isAllDay ?? false);
  },

  isRepeating({ kind, reminder }: ScheduleEntry): boolean {
    return kind !== 'completedTodo' && (reminder.recurrenceRule?.repeat ?? 'never') !== 'never';
  },

  title({ kind, reminder }: ScheduleEntry): string {
    const t = texts.value;
    const text = reminder.item?.content.trim() || reminder.cardTitle.trim();
    return text || (kind === 'threadReminder' ? t.untitledNote : t.untitled);
  },
};
