import type { Sql } from '#platform';

/**
 * Deleted words leave the database at once, but stay in its log until it is written anew. `isAll`: also what earlier versions
 * of the app left in the database itself. On a full device it is not done; the words are deleted all the same.
 */
export function wipeDeleted(sql: Sql, isAll = false): void {
  try {
    if (isAll) sql.exec('VACUUM');
    sql.exec('PRAGMA wal_checkpoint(TRUNCATE)');
  } catch (error) {
    console.warn('What was deleted may still be found in the files of the database', error);
  }
}
