import type { StoredReminder } from '#features/cards/core';
import type { Preferences } from '#platform';
import { findOverdueTodos, type OverdueTodo, overdueTodoKey } from './findOverdueTodos';
import type { ReminderLists } from './ReminderLists';

const ignoredKey = 'cards_schedule_ignored_overdue_todo_reminder_keys_v1';

/** The overdue todos, less those times that the user skipped or, with a repeating todo, ticked. */
export class OverdueList {
  constructor(private readonly preferences: Preferences) {}

  find(reminders: Iterable<StoredReminder>, lists: ReminderLists, now: number): readonly OverdueTodo[] {
    return findOverdueTodos(reminders, (each) => lists.changedOccurrencesOf(each), this.ignored(), now);
  }

  /** An ignored time that is not the todo's latest any more needs no remembering. */
  forgetEarlier(reminders: Iterable<StoredReminder>, lists: ReminderLists, now: number): void {
    const ignored = this.ignored();
    if (ignored.size === 0) return;
    const passed = findOverdueTodos(reminders, (each) => lists.changedOccurrencesOf(each), new Set(), now);
    const latest = new Set(passed.map(overdueTodoKey));
    const kept = [...ignored].filter((key) => latest.has(key));
    if (kept.length < ignored.size) this.preferences.setTextList(ignoredKey, kept);
  }

  setIgnored(todo: OverdueTodo, isIgnored: boolean): void {
    const keys = this.ignored();
    if (isIgnored) keys.add(overdueTodoKey(todo));
    else keys.delete(overdueTodoKey(todo));
    this.preferences.setTextList(ignoredKey, [...keys].sort());
  }

  private ignored(): Set<string> {
    return new Set(this.preferences.getTextList(ignoredKey));
  }
}
