export type SqlValue = string | number | Uint8Array | null;
export type SqlRow = Readonly<Record<string, SqlValue>>;

/** An open SQLite database. It answers at once, so a transaction is plain code without waiting. */
export interface Sql {
  /** Runs statements that give nothing back. */
  exec(statements: string): void;
  /** Runs one statement; gives the number of rows it changed. */
  run(statement: string, values?: readonly SqlValue[]): number;
  all(statement: string, values?: readonly SqlValue[]): SqlRow[];
  first(statement: string, values?: readonly SqlValue[]): SqlRow | null;
  /** All of `work` or nothing of it. A transaction inside another one joins it. */
  transaction<T>(work: () => T): T;
  close(): void;
}
