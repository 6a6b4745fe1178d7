import { parseJsonDateTime, type Sql } from '#platform';

/** Items from before moments were stored: their texts count as local time. */
export function storeMissingMoments(sql: Sql): void {
  for (const row of sql.all('SELECT rowid, created_at FROM cards_messages WHERE created_at_micros IS NULL')) {
    const micros = parseJsonDateTime(row.created_at)?.micros ?? null;
    sql.run('UPDATE cards_messages SET created_at_micros = ? WHERE rowid = ?', [micros, row.rowid ?? null]);
  }
}
