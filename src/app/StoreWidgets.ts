import type { CardStore } from '#features/cards/core';
import type { ReminderStore } from '#features/cards/reminders/store';
import type { WidgetFeed } from '#features/home_widgets';
import type { Clock, Preferences, Remote, Sql } from '#platform';

/** What widgets show, as the store's worker offers it. Its code is fetched with the first use. */
export class StoreWidgets implements Remote<WidgetFeed> {
  private feed: WidgetFeed | null = null;

  constructor(
    private readonly cards: CardStore,
    private readonly reminders: ReminderStore,
    private readonly sql: Sql,
    private readonly preferences: Preferences,
    private readonly clock: Clock,
  ) {}

  completeTodo: Remote<WidgetFeed>['completeTodo'] = async (...todo) => (await this.open()).completeTodo(...todo);

  readReminders: Remote<WidgetFeed>['readReminders'] = async (...names) => (await this.open()).readReminders(...names);

  readTodos: Remote<WidgetFeed>['readTodos'] = async () => (await this.open()).readTodos();

  readCards: Remote<WidgetFeed>['readCards'] = async () => (await this.open()).readCards();

  private async open(): Promise<WidgetFeed> {
    const { WidgetFeed } = await import('./widgetFeed');
    this.feed ??= new WidgetFeed(this.cards, this.reminders, this.sql, this.preferences, this.clock);
    return this.feed;
  }
}
