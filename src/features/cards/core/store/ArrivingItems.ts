import type { Sql } from '#platform';
import type { CardMessage } from '../records/CardMessage';
import { CardMessageContentType } from '../records/enums';
import { strictText } from '../records/valueCoding';

type ArrivingItem = Pick<CardMessage, 'threadId' | 'id' | 'contentType'>;

/**
 * Items whose files are being taken in. When the app ends meanwhile, nobody has the chosen files any more, and the next
 * start must tell what is missing.
 */
export class ArrivingItems {
  /** Those of this run may still come. */
  private readonly ownIds = new Set<string>();

  constructor(private readonly sql: Sql) {}

  begin(items: readonly ArrivingItem[]): void {
    this.sql.run(
      `INSERT OR IGNORE INTO cards_arriving_items
       SELECT value ->> 'id', value ->> 'threadId', value ->> 'contentType' FROM json_each(?)`,
      [JSON.stringify(items.map(({ threadId, id, contentType }) => ({ threadId, id, contentType })))],
    );
    for (const { id } of items) this.ownIds.add(id);
  }

  /** Belongs in the transaction that stores an item. */
  end(ids: readonly string[]): void {
    this.sql.run('DELETE FROM cards_arriving_items WHERE message_id IN (SELECT value FROM json_each(?))', [
      JSON.stringify(ids),
    ]);
  }

  has(threadId: string): boolean {
    return this.sql.first('SELECT 1 FROM cards_arriving_items WHERE thread_id = ?', [threadId]) !== null;
  }

  listMissing(): readonly ArrivingItem[] {
    const rows = this.sql.all('SELECT * FROM cards_arriving_items');
    const items = rows.map((row) => ({
      threadId: String(row.thread_id),
      id: String(row.message_id),
      contentType: CardMessageContentType.decode(strictText(row, 'content_type'), 'file'),
    }));
    return items.filter(({ id }) => !this.ownIds.has(id));
  }
}
