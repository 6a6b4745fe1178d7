import { effect, type ReadonlySignal, signal } from '@preact/signals';
import type { CardsChangeNotifier } from '#features/cards/core';
import type { OverdueTodo, ReminderStore, StoredSchedule } from '#features/cards/reminders';
import { addDays, type Clock, callAt, type Remote, startOfDay, Time } from '#platform';
import type { ScheduleEntry, ScheduleEntryKind } from './ScheduleEntry';

export interface ScheduleDaysServices {
  readonly reminderStore: Remote<ReminderStore>;
  readonly changes: CardsChangeNotifier;
  readonly clock: Clock;
}

/** Typing changes a card several times a second. */
const patienceMillis = 400;
/** Whoever rings at the same moment is done by then. */
const afterReminderMillis = 300;

const kinds: readonly ScheduleEntryKind[] = ['threadReminder', 'todoReminder', 'completedTodo'];

/** The entries of a stretch of days, and what is overdue, as they are stored at any time. */
export class ScheduleDays {
  /** Something can be shown. */
  readonly isLoaded = signal(false);
  /** Why the last try to read them failed; what was read before stays. */
  readonly error = signal<unknown>(null);
  /** When they were read; what has passed since then is told by the next reading, right after it. */
  readonly now: ReadonlySignal<Time>;
  readonly overdue = signal<readonly OverdueTodo[]>([]);
  private readonly readAt;
  private readonly entries = signal<ReadonlyMap<number, readonly ScheduleEntry[]>>(new Map());
  private stretch: readonly [from: Time, to: Time];
  private readonly isStale = signal(false);
  private loadCount = 0;
  private cancelTimer = () => {};

  constructor(private readonly services: ScheduleDaysServices) {
    this.readAt = signal(services.clock.now());
    this.now = this.readAt;
    const today = startOfDay(this.now.value);
    this.stretch = [today, addDays(today, 1)];
  }

  /** The day's entries, the earliest first. */
  on(day: Time): readonly ScheduleEntry[] {
    return this.entries.value.get(startOfDay(day).micros) ?? [];
  }

  /**
   * Keeps on with the changes of the store and with the clock until the function that it gives is called. What nobody
   * sees is read again only when it is shown.
   */
  follow(isShown: ReadonlySignal<boolean>): () => void {
    let timer: ReturnType<typeof setTimeout>;
    const stopListening = this.services.changes.listen(({ threads }) => {
      if (threads.size === 0) return;
      clearTimeout(timer);
      timer = setTimeout(() => {
        this.isStale.value = true;
      }, patienceMillis);
    });
    const stopWatching = effect(() => {
      if (isShown.value && this.isStale.value) void this.load();
    });
    return () => {
      clearTimeout(timer);
      stopListening();
      stopWatching();
      this.loadCount++;
      this.cancelTimer();
    };
  }

  /** From the first of these days until before the second. Those known already stay until the others are there. */
  async show(from: Time, to: Time): Promise<void> {
    this.stretch = [from, to];
    await this.load();
  }

  async load(): Promise<void> {
    const count = ++this.loadCount;
    this.isStale.value = false;
    const [from, to] = this.stretch;
    try {
      const schedule = await this.services.reminderStore.loadSchedule(millisOf(from), millisOf(to));
      if (count !== this.loadCount) return; // A newer one is on its way.
      this.readAt.value = this.services.clock.now();
      this.overdue.value = keepUnchanged(this.overdue.peek(), schedule.overdue);
      this.entries.value = entriesByDay(schedule, from, to);
      this.isLoaded.value = true;
      this.error.value = null;
      this.waitForNext(schedule.nextAt);
    } catch (error) {
      if (count === this.loadCount) this.error.value = error;
    }
  }

  private waitForNext(nextAt: number | null): void {
    this.cancelTimer();
    const midnight = millisOf(addDays(startOfDay(this.now.peek()), 1));
    const next = Math.min(midnight, (nextAt ?? midnight) + afterReminderMillis);
    this.cancelTimer = callAt(next, () => {
      this.isStale.value = true;
    });
  }
}

function entriesByDay(schedule: StoredSchedule, from: Time, to: Time): ReadonlyMap<number, readonly ScheduleEntry[]> {
  const entries: ScheduleEntry[] = schedule.completed.map((todo) => ({ ...todo, kind: 'completedTodo' }));
  for (const { reminder, times } of schedule.reminders) {
    const kind = reminder.item ? 'todoReminder' : 'threadReminder';
    for (const at of times) entries.push({ kind, reminder, at });
  }
  entries.sort((a, b) => a.at - b.at || kinds.indexOf(a.kind) - kinds.indexOf(b.kind));
  const days = new Map<number, readonly ScheduleEntry[]>();
  let start = 0;
  for (let day = from; day.micros < to.micros; day = addDays(day, 1)) {
    const end = millisOf(addDays(day, 1));
    let next = start;
    while ((entries[next]?.at ?? end) < end) next++;
    if (next > start) days.set(day.micros, entries.slice(start, next));
    start = next;
  }
  return days;
}

/** What is the same as before need not be drawn again. */
function keepUnchanged(before: readonly OverdueTodo[], after: readonly OverdueTodo[]): readonly OverdueTodo[] {
  const known = new Map(before.map((todo) => [JSON.stringify(todo), todo]));
  return after.map((todo) => known.get(JSON.stringify(todo)) ?? todo);
}

function millisOf(time: Time): number {
  return Time.toDate(time).getTime();
}
