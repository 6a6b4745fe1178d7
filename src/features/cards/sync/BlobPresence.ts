import type { Clock, Sql } from '#platform';

/** Which files a server was last seen to hold, so that nobody asks for each of them again. */
export class BlobPresence {
  constructor(
    private readonly sql: Sql,
    private readonly clock: Clock,
  ) {}

  confirmedAmong(target: string, hashes: readonly string[]): ReadonlySet<string> {
    const rows = this.sql.all(
      `SELECT blob_hash FROM cards_sync_blob_remote_presence
       WHERE sync_target = ? AND blob_hash IN (SELECT value FROM json_each(?))`,
      [target, JSON.stringify(hashes)],
    );
    return new Set(rows.map((row) => String(row.blob_hash)));
  }

  confirm(target: string, hash: string): void {
    this.sql.run('INSERT OR REPLACE INTO cards_sync_blob_remote_presence VALUES (?, ?, ?)', [
      target,
      hash,
      this.clock.nowMicros(),
    ]);
  }

  forget(target: string, hash: string): void {
    this.sql.run('DELETE FROM cards_sync_blob_remote_presence WHERE sync_target = ? AND blob_hash = ?', [target, hash]);
  }
}
