import type { StoredReminder } from '#features/cards/core';
import type { CalendarMirror } from '#features/cards/reminders/calendar';
import { keyOfStored, type ReminderStore } from '#features/cards/reminders/store';
import { callAt, hourMillis, minuteMillis, nextTask, type Remote } from '#platform';
import type { KeyLocks } from './KeyLocks';
import { portionLength } from './portions';
import { mirroredReminder } from './reminderTexts';

const firstPauseMillis = minuteMillis;
const longestPauseMillis = hourMillis;

/** Writes events that failed before, and follows changes that were not made through `CardReminders`. */
export class CalendarCatchUp {
  /** All reminders that belong into the calendar, until it is in line with them. */
  private wanted: readonly StoredReminder[] | null = null;
  private isBusy = false;
  private pauseMillis = firstPauseMillis;
  private cancelRetry: (() => void) | null = null;

  constructor(
    private readonly store: Remote<ReminderStore>,
    private readonly calendar: CalendarMirror,
    private readonly locks: KeyLocks,
  ) {}

  readonly follow = (reminders: readonly StoredReminder[]): void => {
    if (!this.calendar.isAvailable) return;
    this.wanted = reminders;
    if (!this.isBusy && !this.cancelRetry) void this.catchUp();
  };

  /** Lets the next call of `follow` try at once, however long the calendar was out of reach. */
  hurry(): void {
    this.cancelRetry?.();
    this.cancelRetry = null;
    this.pauseMillis = firstPauseMillis;
  }

  end(): void {
    this.cancelRetry?.();
    this.cancelRetry = () => {}; // Nothing begins any more.
  }

  private async catchUp(): Promise<void> {
    this.isBusy = true;
    let isDone = true;
    while (isDone && this.wanted) {
      const wanted = this.wanted;
      this.wanted = null;
      isDone = await this.write(wanted).catch(() => false);
      if (!isDone) this.wanted ??= wanted;
    }
    this.isBusy = false;
    if (isDone) this.pauseMillis = firstPauseMillis;
    else this.retryLater();
  }

  /** Ends when nothing answers; what the calendar refuses holds up no others. */
  private async write(reminders: readonly StoredReminder[]): Promise<boolean> {
    const { calendar } = this;
    const wanted = new Map(reminders.map((reminder) => [keyOfStored(reminder), reminder]));
    let count = 0;
    let isDone = true;
    for (const key of new Set([...calendar.writtenKeys(), ...wanted.keys()])) {
      if (++count % portionLength === 0) await nextTask();
      const reminder = wanted.get(key);
      if (reminder && calendar.isWritten(mirroredReminder(reminder))) continue;
      if (!(await this.bringInLine(key))) {
        isDone = false;
        if (!(await calendar.isInReach())) break;
      }
      await nextTask();
    }
    return isDone;
  }

  /** What the user did meanwhile counts, so the reminder is read once more. */
  private bringInLine(key: string): Promise<boolean> {
    return this.locks.run(key, async () => {
      const reminder = await this.store.find(key);
      if (!reminder?.reminderToCalendar) return this.calendar.removeEvents(key);
      const event = mirroredReminder(reminder);
      return this.calendar.isWritten(event) || this.calendar.scheduleReminder(event);
    });
  }

  private retryLater(): void {
    if (this.cancelRetry) return;
    this.cancelRetry = callAt(Date.now() + this.pauseMillis, () => {
      this.cancelRetry = null;
      void this.catchUp();
    });
    this.pauseMillis = Math.min(this.pauseMillis * 2, longestPauseMillis);
  }
}
