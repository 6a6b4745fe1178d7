import type { Clock, Sql, Time } from '#platform';
import type { CardsSyncMetaStore } from '../changes/CardsSyncMetaStore';
import type { CardsDatabase } from '../database/CardsDatabase';
import type { CardsChange } from './CardsChange';

/** Stores each action of the user as one transaction, and tells the app once what it touched. */
export class CardsCommits {
  private threads = new Map<string, Set<string>>();
  private hasTemplates = false;
  private hasOverviewOrders = false;
  /** What the last commit cost after all of its changes were made. */
  commitMillis = 0;

  constructor(
    private readonly sql: Sql,
    protected readonly database: CardsDatabase,
    protected readonly sync: CardsSyncMetaStore,
    private readonly clock: Clock,
    private readonly onChanged: (change: CardsChange) => void,
  ) {}

  /** One action of the user: all of it is stored and told once, or nothing happened. */
  commit<T>(action: (now: Time) => T): T {
    this.threads = new Map();
    this.hasTemplates = false;
    this.hasOverviewOrders = false;
    let changedAt = 0;
    const result = this.sql.transaction(() => {
      const now = this.clock.now();
      const result = action(now);
      for (const threadId of this.threads.keys()) this.refreshThread(threadId);
      changedAt = performance.now();
      return result;
    });
    this.commitMillis = performance.now() - changedAt;
    const { threads, hasTemplates, hasOverviewOrders } = this;
    if (threads.size > 0 || hasTemplates || hasOverviewOrders) {
      this.onChanged({ threads, hasTemplates, hasOverviewOrders });
    }
    return result;
  }

  /** Brings the card in line with its items. At the end of a commit this happens by itself. */
  refreshThread(id: string): void {
    const ownMicros = this.sync.readEntityMeta('thread', id)?.changedAtMicros ?? null;
    this.database.refreshPreview(id, ownMicros, this.sync.lastMessageChangeMicros(id));
  }

  /** Whatever a commit touches is told to the app, and its card brought up to date. */
  touch(threadId: string, messageId?: string): void {
    const messageIds = this.threads.get(threadId) ?? new Set();
    if (messageId !== undefined) messageIds.add(messageId);
    this.threads.set(threadId, messageIds);
  }

  touchTemplates(): void {
    this.hasTemplates = true;
  }

  touchOverviewOrders(): void {
    this.hasOverviewOrders = true;
  }
}
