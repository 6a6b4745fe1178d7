import { computed, type ReadonlySignal, type Signal, signal } from '@preact/signals';
import type { CardMessagePriority, CardsRepository } from '#features/cards/core';
import type { ReminderServices } from '#features/cards/reminders';
import type { OverdueTodo } from '#features/cards/reminders/store';
import { addDays, type FileStore, isSameDay, startOfDay, Time } from '#platform';
import { hapticTapIfEnabled } from '#ui_kit';
import { OverdueActions } from './OverdueActions';
import { removeReminder } from './removeReminder';
import { ScheduleDays, type ScheduleDaysServices, type Stretch } from './ScheduleDays';
import type { ScheduleEntry } from './ScheduleEntry';
import { ScheduleSettings } from './ScheduleSettings';

export interface ScheduleServices extends ReminderServices, ScheduleDaysServices {
  readonly cards: CardsRepository;
  readonly files: FileStore;
  readonly noteSettings: {
    readonly todoPriorityLabels: (cardId: string) => Readonly<Record<CardMessagePriority, string>>;
  };
  /** Opens a card at one of its items, and resolves when it is left. */
  readonly openItem: (cardId: string, itemId: string | null) => Promise<void>;
}

/** Only what belongs to this card, or to one item of it, is shown. */
export interface ScheduleFocus {
  readonly cardId: string;
  readonly itemId: string | null;
  /** In the user's words; blank when there are none. */
  readonly title: string;
}

export type ScheduleTab = 'reminders' | 'completed';

/** More than any month shows of the weeks around it. */
const marginDays = 7;
/** What only later months need is read when no page slides any more. */
const settlingMillis = 500;

/** The schedule: which day and month the user looks at, and what is there. */
export class ScheduleState {
  readonly settings: ScheduleSettings;
  readonly days: ScheduleDays;
  readonly overdueActions: OverdueActions;
  readonly tab = signal<ScheduleTab>('reminders');
  readonly selectedDay: Signal<Time>;
  /** The first day of the month. */
  readonly shownMonth: Signal<Time>;
  readonly focus: Signal<ScheduleFocus | null>;
  readonly today = computed(() => startOfDay(this.days.now.value));

  /** The overdue todos of the focus, whatever their day. */
  readonly overdueTodos = computed(() => this.days.overdue.value.filter((todo) => isInFocus(todo, this.focus.value)));

  constructor(
    readonly services: ScheduleServices,
    focus: ScheduleFocus | null = null,
    firstDay: Time = services.clock.now(),
  ) {
    this.settings = new ScheduleSettings(services.preferences);
    this.days = new ScheduleDays(services);
    this.overdueActions = new OverdueActions(services, () => this.days.load());
    this.focus = signal(focus);
    this.selectedDay = signal(startOfDay(firstDay));
    this.shownMonth = signal(firstOfMonth(firstDay));
  }

  /** Keeps itself up to date while it is shown, until the function that it gives is called. */
  start(isShown: ReadonlySignal<boolean>): () => void {
    let timer: ReturnType<typeof setTimeout>;
    const stopMonths = this.shownMonth.subscribe((month) => {
      clearTimeout(timer);
      if (this.days.knows(stretchAround(month, 1))) return;
      const read = () => void this.days.show(stretchAround(month, 2));
      if (this.days.knows(stretchAround(month, 0))) timer = setTimeout(read, settlingMillis);
      else read();
    });
    let before = this.today.peek();
    const stopToday = this.today.subscribe((today) => {
      if (isSameDay(before, this.selectedDay.peek())) this.moveTo(today);
      before = today;
    });
    const stopDays = this.days.follow(isShown);
    return () => {
      clearTimeout(timer);
      stopMonths();
      stopToday();
      stopDays();
    };
  }

  /** What a day has of the focus, or of all cards without one. */
  entriesOn(day: Time): readonly ScheduleEntry[] {
    const focus = this.focus.value;
    const entries = this.days.on(day);
    return focus ? entries.filter((entry) => isInFocus(entry, focus)) : entries;
  }

  selectDay(day: Time): void {
    hapticTapIfEnabled();
    this.moveTo(day);
  }

  jumpToToday(): void {
    this.moveTo(this.services.clock.now());
  }

  /** The selected day keeps its number where the month has one. */
  showMonth(month: Time): void {
    const number = Math.min(Time.toDate(this.selectedDay.peek()).getDate(), lengthOfMonth(month));
    this.moveTo(addDays(firstOfMonth(month), number - 1));
  }

  stepMonth(step: 1 | -1): void {
    hapticTapIfEnabled();
    this.showMonth(monthsLater(this.shownMonth.peek(), step));
  }

  stepWeek(step: 1 | -1): void {
    this.selectDay(addDays(this.selectedDay.peek(), 7 * step));
  }

  selectTab(tab: ScheduleTab): void {
    if (tab === this.tab.peek()) return;
    hapticTapIfEnabled();
    this.tab.value = tab;
  }

  /** Goes through the reminders of a day, then its completed todos, then the next day. */
  stepDayAndTab(step: 1 | -1): void {
    const isWithinDay = this.tab.peek() === (step > 0 ? 'reminders' : 'completed');
    if (!isWithinDay) this.moveTo(addDays(this.selectedDay.peek(), step));
    this.selectTab(this.tab.peek() === 'reminders' ? 'completed' : 'reminders');
  }

  /** Asks first. */
  async removeReminder(entry: ScheduleEntry): Promise<void> {
    await removeReminder(this.services, entry);
    await this.days.load();
  }

  private moveTo(day: Time): void {
    if (!isSameDay(day, this.selectedDay.peek())) this.selectedDay.value = startOfDay(day);
    const month = firstOfMonth(day);
    if (month.micros !== this.shownMonth.peek().micros) this.shownMonth.value = month;
  }
}

function isInFocus({ reminder }: OverdueTodo, focus: ScheduleFocus | null): boolean {
  if (!focus) return true;
  return reminder.cardId === focus.cardId && (focus.itemId === null || reminder.item?.id === focus.itemId);
}

function firstOfMonth(day: Time): Time {
  return monthsLater(day, 0);
}

/** The first day of a month before or after that of the given day. */
function monthsLater(day: Time, count: number): Time {
  const date = Time.toDate(day);
  return Time.fromDate(new Date(date.getFullYear(), date.getMonth() + count, 1));
}

/** A month with so many before and after it. */
function stretchAround(month: Time, months: number): Stretch {
  return [addDays(monthsLater(month, -months), -marginDays), addDays(monthsLater(month, months + 1), marginDays)];
}

function lengthOfMonth(month: Time): number {
  const date = Time.toDate(month);
  return new Date(date.getFullYear(), date.getMonth() + 1, 0).getDate();
}
