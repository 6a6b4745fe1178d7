import type { Sql } from '#platform';

/** Gives changes their versions: the time, or more when this device has seen a later version. */
export class LogicalClock {
  constructor(private readonly sql: Sql) {}

  /** The first of as many versions in a row. */
  next(micros: number, count = 1): number {
    const row = this.sql.first(
      `INSERT INTO cards_sync_logical_clock (key, last_logical_micros) VALUES ('default', ?1 + ?2 - 1)
       ON CONFLICT (key) DO UPDATE SET last_logical_micros = max(last_logical_micros + ?2, excluded.last_logical_micros)
       RETURNING last_logical_micros`,
      [micros, count],
    );
    return Number(row?.last_logical_micros) - count + 1;
  }

  observeRemoteMicros(micros: number): void {
    this.sql.run(
      `INSERT INTO cards_sync_logical_clock (key, last_logical_micros) VALUES ('default', ?)
       ON CONFLICT (key) DO UPDATE SET last_logical_micros = max(last_logical_micros, excluded.last_logical_micros)`,
      [micros],
    );
  }
}
