import { dayMillis, formatTime, type Preferences, type Sql, type Time } from '#platform';

const dayMicros = 1000 * dayMillis;
const keptMicros = 30 * dayMicros;
const weekMicros = 7 * dayMicros;
const lastRunKey = 'cards_trash_last_run_micros_v1';

/**
 * The cards that were in the trash for 30 days. Since a clock can be wrong, one that jumped since the app last ran gives
 * what is due by it another week, which is lost again should a later clock say that it is not due at all.
 */
export function findExpiredTrash(sql: Sql, preferences: Preferences, { micros }: Time): readonly string[] {
  const lastRun = preferences.getInteger(lastRunKey);
  preferences.setInteger(lastRunKey, micros);
  const hasJumped = lastRun === null || micros < lastRun || micros > lastRun + weekMicros;
  const limit = formatTime({ micros: micros - keptMicros, isUtc: true });
  sql.run(
    'DELETE FROM cards_trash_respite WHERE thread_id NOT IN (SELECT id FROM cards_threads WHERE deleted_at < ?)',
    [limit],
  );
  if (hasJumped) {
    sql.run(
      `INSERT INTO cards_trash_respite SELECT id, ?1 FROM cards_threads WHERE deleted_at < ?2
       ON CONFLICT (thread_id) DO UPDATE SET until_micros = ?1 WHERE until_micros > ?3`,
      [micros + weekMicros, limit, micros],
    );
  }
  const rows = sql.all(
    `SELECT id FROM cards_threads LEFT JOIN cards_trash_respite ON thread_id = id
     WHERE deleted_at < ? AND coalesce(until_micros, 0) <= ?`,
    [limit, micros],
  );
  return rows.map((row) => String(row.id));
}
