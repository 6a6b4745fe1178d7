import type { StoredReminder } from '#features/cards/core';
import type { MirroredReminder } from '#features/cards/reminders/calendar';
import { calendarStart, type DueReminder, keyOfStored } from '#features/cards/reminders/store';
import { texts } from '#l10n';
import { Time } from '#platform';

const calendarTitleLength = 15;

/** What a notification says, in the shown language. */
export function notificationText({ cardTitle, item }: StoredReminder): {
  readonly title: string;
  readonly body: string;
} {
  const t = texts.value;
  const title = cardTitle.trim();
  if (!item)
    return { title: title || t.noteReminder, body: title ? t.noteReminderDueWithTitle(title) : t.noteReminderDue };
  const isTodo = item.type === 'todo';
  const label = isTodo ? t.taskReminder : t.ideaReminder;
  return {
    title: title ? `${label} · ${title}` : label,
    body: item.content.trim() || (isTodo ? t.taskReminderDue : t.ideaReminderDue),
  };
}

/** One notification for all that could not ring in time, the latest first. */
export function missedText(missed: readonly DueReminder[]): { readonly title: string; readonly body: string } {
  const lines = missed.map(({ reminder }) => reminder.item?.content.trim() || notificationText(reminder).title);
  return { title: texts.value.reminderCount(missed.length), body: lines.join('\n') };
}

/** The event that stands for a reminder in the calendar. */
export function mirroredReminder(reminder: StoredReminder): MirroredReminder {
  const { cardTitle, item, reminderAt, recurrenceRule } = reminder;
  const { title, body } = notificationText(reminder);
  const content = item?.content.trim();
  return {
    key: keyOfStored(reminder),
    at: reminderAt ? calendarStart(Time.toMillis(reminderAt), recurrenceRule) : 0,
    title: content ? shortened(content) : title,
    notes: content ? [cardTitle.trim(), content].filter(Boolean).join('\n') : body,
    schedule: recurrenceRule,
  };
}

function shortened(text: string): string {
  if (text.length <= calendarTitleLength) return text;
  const characters = [...new Intl.Segmenter().segment(text)].map(({ segment }) => segment);
  return characters.length > calendarTitleLength ? `${characters.slice(0, calendarTitleLength).join('')}...` : text;
}
