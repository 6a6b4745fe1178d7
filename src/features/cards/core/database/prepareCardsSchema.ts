import type { Sql } from '#platform';
import { isPrepared } from './preparedMark';

/**
 * Makes a database ready for `CardStore`. Every start waits for this, and to go through all tables takes as long as to read
 * the first cards; so that is done, and its code fetched, only after somebody else had the database.
 */
export async function prepareCardsSchema(sql: Sql): Promise<void> {
  if (isPrepared(sql)) return;
  const { prepareOnDisk } = await import('./cardsSchema');
  prepareOnDisk(sql);
}
