import { openStoredSql } from '#platform';

/** The least that the first screenful needs: the database opened, the newest cards read. */
async function readFirstCards(): Promise<void> {
  const sql = await openStoredSql('cards_v1.sqlite');
  postMessage(sql.all('SELECT * FROM cards_threads ORDER BY is_pinned DESC, sort_index DESC LIMIT 12'));
  sql.close();
}

void readFirstCards();
