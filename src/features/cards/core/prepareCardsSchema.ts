import type { Sql } from '#platform';
import { cardsSchemaVersion, preparedMark } from './preparedMark';
import { storeMissingMoments } from './storedMoment';

/**
 * Makes a database ready for `CardStore`. Every start waits for this, and to go through all tables takes as long as to read
 * the first cards; so that is done, and its code fetched, only after somebody else had the database.
 */
export async function prepareCardsSchema(sql: Sql): Promise<void> {
  const stored = sql.first('SELECT user_version, application_id FROM pragma_user_version, pragma_application_id');
  if (stored?.user_version !== cardsSchemaVersion || stored.application_id !== preparedMark(sql)) {
    const { prepareTables } = await import('./cardsSchema');
    sql.transaction(() => prepareTables(sql));
  } else storeMissingMoments(sql); // Of rows that an older version wrote since the last start.
}
