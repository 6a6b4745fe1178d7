import type { Sql } from '#platform';

/** Gives changes their versions: the time, or more when this device has seen a later version. */
export class LogicalClock {
  constructor(private readonly sql: Sql) {}

  next(micros: number): number {
    const row = this.sql.first(
      `INSERT INTO cards_sync_logical_clock (key, last_logical_micros) VALUES ('default', ?)
       ON CONFLICT (key) DO UPDATE SET last_logical_micros = max(last_logical_micros + 1, excluded.last_logical_micros)
       RETURNING last_logical_micros`,
      [micros],
    );
    return Number(row?.last_logical_micros);
  }

  observeRemoteMicros(micros: number): void {
    this.sql.run(
      `INSERT INTO cards_sync_logical_clock (key, last_logical_micros) VALUES ('default', ?)
       ON CONFLICT (key) DO UPDATE SET last_logical_micros = max(last_logical_micros, excluded.last_logical_micros)`,
      [micros],
    );
  }
}
