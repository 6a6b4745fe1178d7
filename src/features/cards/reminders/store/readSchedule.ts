import type { CardStore, StoredReminder } from '#features/cards/core';
import type { Preferences } from '#platform';
import type { OverdueTodo } from './findOverdueTodos';
import { OverdueList } from './OverdueList';
import { ReminderLists } from './ReminderLists';
import { keyOfStored } from './ReminderTarget';
import { nextTime, type Stretch, scheduledTimes } from './scheduledTimes';

/** In the order in which they stand at the same time. */
export type ScheduleEntryKind = 'threadReminder' | 'todoReminder' | 'completedTodo';

interface ScheduledThing {
  readonly kind: ScheduleEntryKind;
  readonly reminder: StoredReminder;
}

/** All that has its place in a stretch of time. Daily reminders come so often that their times travel as bare numbers. */
export interface StoredSchedule {
  readonly things: readonly ScheduledThing[];
  /** When one of them comes, or was done, the earliest first. */
  readonly times: Float64Array;
  /** Which one it is, for each of these times. */
  readonly places: Uint32Array;
  /** Those of any day. */
  readonly overdue: readonly OverdueTodo[];
  /** When the next reminder comes, on whatever day; null when none is to come. */
  readonly nextAt: number | null;
}

export function readSchedule(
  cards: CardStore,
  preferences: Preferences,
  stretch: Stretch,
  now: number,
): StoredSchedule {
  const lists = ReminderLists.readAll(preferences);
  const reminders = cards.loadReminders();
  const things: ScheduledThing[] = [];
  const entries: { readonly at: number; readonly place: number }[] = [];
  const add = (kind: ScheduleEntryKind, reminder: StoredReminder, times: readonly number[]) => {
    if (times.length === 0) return;
    for (const at of times) entries.push({ at, place: things.length });
    things.push({ kind, reminder });
  };
  let nextAt = Number.POSITIVE_INFINITY;
  const timesOf = (reminder: StoredReminder) => {
    const changed = lists.changedOccurrencesOf(reminder);
    nextAt = Math.min(nextAt, nextTime(reminder, changed, now));
    return scheduledTimes(reminder, changed, lists.times('history', keyOfStored(reminder)), stretch, now);
  };
  const [ofCards, ofItems] = [reminders.filter(({ item }) => !item), reminders.filter(({ item }) => item)];
  for (const reminder of ofCards) add('threadReminder', reminder, timesOf(reminder));
  for (const reminder of ofItems) add('todoReminder', reminder, timesOf(reminder));
  for (const { reminder, at } of cards.loadCompletedTodos(stretch.from, stretch.to))
    add('completedTodo', reminder, [at]);
  entries.sort((a, b) => a.at - b.at || a.place - b.place);
  return {
    things,
    times: Float64Array.from(entries, ({ at }) => at),
    places: Uint32Array.from(entries, ({ place }) => place),
    overdue: new OverdueList(preferences).find(reminders, lists, now),
    nextAt: Number.isFinite(nextAt) ? nextAt : null,
  };
}
