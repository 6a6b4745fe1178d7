import type { Sql } from '#platform';
import { cardsSchemaVersion, preparedMark } from './preparedMark';

/**
 * Makes a database ready for `CardStore`. Every start waits for this, and to go through all tables takes as long as to read
 * the first cards; so that is done, and its code fetched, only after somebody else had the database.
 */
export async function prepareCardsSchema(sql: Sql): Promise<void> {
  const stored = sql.first('SELECT user_version, application_id FROM pragma_user_version, pragma_application_id');
  const isPrepared = stored?.user_version === cardsSchemaVersion && stored.application_id === preparedMark(sql);
  // An older version changes no table, but its rows lack something.
  if (isPrepared && !sql.first('SELECT 1 FROM cards_messages WHERE created_at_micros IS NULL')) return;
  const { prepareOnDisk } = await import('./cardsSchema');
  prepareOnDisk(sql);
}
