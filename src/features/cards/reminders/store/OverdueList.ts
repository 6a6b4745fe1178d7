import type { StoredReminder } from '#features/cards/core';
import type { MomentHere, Preferences } from '#platform';
import { findOverdueTodos, type OverdueTodo, overdueTodoKey } from './findOverdueTodos';
import type { ReminderLists } from './ReminderLists';

const ignoredKey = 'cards_schedule_ignored_overdue_todo_reminder_keys_v1';
const timeInKey = /\d+$/;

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
    // After a journey to the west, it may be still to come.
    const kept = [...ignored].filter((key) => latest.has(key) || timeOf(key) > now);
    if (kept.length < ignored.size) this.preferences.setTextList(ignoredKey, kept);
  }

  setIgnored(todo: OverdueTodo, isIgnored: boolean): void {
    const keys = this.ignored();
    if (isIgnored) keys.add(overdueTodoKey(todo));
    else keys.delete(overdueTodoKey(todo));
    this.preferences.setTextList(ignoredKey, [...keys].sort());
  }

  /** After a journey: todos keep their times by the clock on the wall, but for those of which it is known when they rang. */
  moveIgnored(momentHere: MomentHere): void {
    const ignored = [...this.ignored()];
    const moved = ignored.map((key) => key.replace(timeInKey, `${momentHere(timeOf(key))}`));
    if (moved.length > 0) this.preferences.setTextList(ignoredKey, [...new Set([...ignored, ...moved])].sort());
  }

  private ignored(): Set<string> {
    return new Set(this.preferences.getTextList(ignoredKey));
  }
}

function timeOf(key: string): number {
  return Number(timeInKey.exec(key)?.[0]);
}
