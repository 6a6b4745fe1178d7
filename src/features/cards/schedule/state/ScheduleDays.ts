import { effect, type ReadonlySignal, signal } from '@preact/signals';
import type { CardsChangeNotifier } from '#features/cards/core';
import type { OverdueTodo, ReminderStore, StoredSchedule } from '#features/cards/reminders/store';
import { addDays, type Clock, callAt, errorText, type Remote, startOfDay, startOfNextDay, Time } from '#platform';
import { showTransientMessage } from '#ui_kit';
import type { ScheduleEntry } from './ScheduleEntry';

export interface ScheduleDaysServices {
  readonly reminderStore: Remote<ReminderStore>;
  readonly changes: CardsChangeNotifier;
  readonly clock: Clock;
}

/** Typing changes a card several times a second. */
const patienceMillis = 400;
/** Whoever rings at the same moment is done by then. */
const afterReminderMillis = 300;

/** From the first of these days until before the second. */
export type Stretch = readonly [from: Time, to: Time];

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
  private readonly schedule = signal<StoredSchedule | null>(null);
  /** Those that were asked for since the last reading. */
  private readonly days = new Map<number, readonly ScheduleEntry[]>();
  private stretch: Stretch;
  /** What was read last. */
  private known: Stretch | null = null;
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
    const schedule = this.schedule.value;
    const start = startOfDay(day);
    const entries =
      this.days.get(start.micros) ?? (schedule ? entriesBetween(schedule, start, startOfNextDay(day)) : []);
    this.days.set(start.micros, entries);
    return entries;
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

  knows([from, to]: Stretch): boolean {
    return this.known !== null && this.known[0].micros <= from.micros && to.micros <= this.known[1].micros;
  }

  /** Those known already stay until the others are there. */
  async show(stretch: Stretch): Promise<void> {
    this.stretch = stretch;
    await this.load();
  }

  async load(): Promise<void> {
    const count = ++this.loadCount;
    this.isStale.value = false;
    const { stretch } = this;
    const [from, to] = stretch;
    try {
      const schedule = await this.services.reminderStore.loadSchedule(Time.toMillis(from), Time.toMillis(to));
      if (count !== this.loadCount) return; // A newer one is on its way.
      this.readAt.value = this.services.clock.now();
      this.overdue.value = keepUnchanged(this.overdue.peek(), schedule.overdue);
      this.days.clear();
      this.schedule.value = schedule;
      this.known = stretch;
      this.isLoaded.value = true;
      this.error.value = null;
      this.waitForNext(schedule.nextAt);
    } catch (error) {
      if (count !== this.loadCount) return;
      this.error.value = error;
      if (this.isLoaded.peek()) showTransientMessage(errorText(error));
    }
  }

  private waitForNext(nextAt: number | null): void {
    this.cancelTimer();
    const midnight = Time.toMillis(startOfNextDay(this.now.peek()));
    const next = Math.min(midnight, (nextAt ?? midnight) + afterReminderMillis);
    this.cancelTimer = callAt(next, () => {
      this.isStale.value = true;
    });
  }
}

function entriesBetween({ things, times, places }: StoredSchedule, from: Time, to: Time): readonly ScheduleEntry[] {
  const entries: ScheduleEntry[] = [];
  const end = firstFrom(times, Time.toMillis(to));
  for (let index = firstFrom(times, Time.toMillis(from)); index < end; index++) {
    const thing = things[places[index] ?? -1];
    if (thing) entries.push({ ...thing, at: times[index] ?? 0 });
  }
  return entries;
}

/** Where the times from this moment on begin. */
function firstFrom(times: Float64Array, moment: number): number {
  let [low, high] = [0, times.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((times[middle] ?? 0) < moment) low = middle + 1;
    else high = middle;
  }
  return low;
}

/** What is the same as before need not be drawn again. */
function keepUnchanged(before: readonly OverdueTodo[], after: readonly OverdueTodo[]): readonly OverdueTodo[] {
  const known = new Map(before.map((todo) => [JSON.stringify(todo), todo]));
  return after.map((todo) => known.get(JSON.stringify(todo)) ?? todo);
}
