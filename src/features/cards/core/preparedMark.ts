import type { Sql } from '#platform';

export const cardsSchemaVersion = 18;
/** That of the statements in `cardsSchema`; the test beside them tells a new one. */
export const cardsSchemaMark = 1364156146;

/** Stored by whoever prepares the tables. SQLite counts how often anybody changed them since. */
export function preparedMark(sql: Sql): number {
  return (cardsSchemaMark + Number(sql.first('PRAGMA schema_version')?.schema_version)) | 0;
}
