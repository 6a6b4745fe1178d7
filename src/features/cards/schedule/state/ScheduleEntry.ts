import type { StoredReminder } from '#features/cards/core';
import type { ScheduleEntryKind } from '#features/cards/reminders/store';
import { texts } from '#l10n';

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
