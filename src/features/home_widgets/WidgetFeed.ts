import { type CardStore, TodoRules } from '#features/cards/core';
import type { ReminderStore } from '#features/cards/reminders/store';
import { type Clock, dayMillis, formatTime, type Preferences, type Sql, startOfDay, Time } from '#platform';
import { cardDocuments } from './cardDocuments';
import { priorityLabelsDocument } from './priorityLabelsDocument';
import { reminderDocuments, type UntitledNames } from './reminderDocuments';
import { todoDocuments } from './todoDocuments';

/** What widgets read, as stored texts by name. Null takes one away. */
export type WidgetDocuments = Readonly<Record<string, string | null>>;

const monthMillis = 30 * dayMillis;

/** What the widgets on the home screen show of the cards, read beside the database. Widgets know these forms. */
export class WidgetFeed {
  constructor(
    private readonly cards: CardStore,
    private readonly reminders: ReminderStore,
    private readonly sql: Sql,
    private readonly preferences: Preferences,
    private readonly clock: Clock,
  ) {}

  /** After a tick on a widget. What is gone, is done already or is no todo any more stays as it is. */
  completeTodo(cardId: string, itemId: string): void {
    const item = this.cards.loadMessage(cardId, itemId);
    if (item?.type !== 'todo' || item.isCompleted) return;
    this.cards.changeMessage(cardId, itemId, TodoRules.toggleCompleted(item, this.clock.now()));
  }

  // Several calls, so that whatever the user does meanwhile need not wait for all of them.

  readReminders(untitled: UntitledNames): WidgetDocuments {
    const now = this.now();
    const schedule = this.reminders.loadSchedule(Time.toMillis(startOfDay(now)), Time.toMillis(now) + monthMillis);
    const colorOf = (cardId: string) => this.cards.loadThread(cardId)?.colorValue ?? 0;
    return this.encode(reminderDocuments(schedule, now, untitled, colorOf));
  }

  readTodos(): WidgetDocuments {
    const labels = priorityLabelsDocument(this.preferences);
    return this.encode({ ...todoDocuments(this.sql, this.cards, this.now()), priority_labels: labels });
  }

  readCards(): WidgetDocuments {
    return this.encode(cardDocuments(this.sql));
  }

  private encode(documents: Readonly<Record<string, object | null>>): WidgetDocuments {
    const generatedAt = formatTime(this.now());
    const texts = Object.entries(documents).map(([name, document]) => {
      return [name, document && JSON.stringify({ ...document, generatedAt })] as const;
    });
    return Object.fromEntries(texts);
  }

  private now(): Time {
    return Time.fromDate(Time.toDate(this.clock.now())); // Widgets read no more than milliseconds.
  }
}
