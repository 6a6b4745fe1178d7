import type { Sql } from '#platform';

/**
 * Cards that other devices do not hear of until they are touched: a new one in which nothing stands yet, and those that the
 * app begins with. Another device has the latter itself, so they go when cards of another device arrive.
 */
export class StarterCards {
  constructor(private readonly sql: Sql) {}

  add(threadId: string): void {
    this.sql.run('INSERT INTO cards_sync_starters VALUES (?)', [threadId]);
  }

  has(threadId: string): boolean {
    return this.sql.first('SELECT 1 FROM cards_sync_starters WHERE thread_id = ?', [threadId]) !== null;
  }

  /** It is a card like any other from now on. False when it was one already. */
  release(threadId: string): boolean {
    return this.sql.run('DELETE FROM cards_sync_starters WHERE thread_id = ?', [threadId]) > 0;
  }

  list(): readonly string[] {
    return this.sql.all('SELECT thread_id FROM cards_sync_starters').map((row) => String(row.thread_id));
  }

  /** Those that the app begins with and into which nothing is being typed or taken in. A new one has no items. */
  listUntouched(): readonly string[] {
    // Asked for with each card that arrives: it must not look at all items each time.
    const isIn = (table: string) =>
      `EXISTS (SELECT 1 FROM ${table} AS other WHERE other.thread_id = starter.thread_id)`;
    const rows = this.sql.all(
      `SELECT thread_id FROM cards_sync_starters AS starter
       WHERE ${isIn('cards_messages')} AND NOT ${isIn('cards_drafts')} AND NOT ${isIn('cards_arriving_items')}`,
    );
    return rows.map((row) => String(row.thread_id));
  }
}
