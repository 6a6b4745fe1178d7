import openSqlite, { type SAHPoolUtil, type Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import type { Sql } from './Sql';
import { WasmSql } from './WasmSql';

const directory = 'database';
const patienceMillis = 5000;

/** Opens a database in the browser's own file system; only a dedicated worker can, and only one at a time. */
export async function openStoredSql(fileName: string): Promise<Sql> {
  const sqlite = await openSqlite();
  const pool = await openFiles(sqlite);
  try {
    const sql = new WasmSql(sqlite, new pool.OpfsSAHPoolDb(`/${fileName}`), () => pool.pauseVfs());
    // The log needs shared memory unless the exclusive lock is chosen first.
    sql.exec('PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA foreign_keys = ON');
    return sql;
  } catch (error) {
    pool.pauseVfs();
    throw error;
  }
}

/** A tab that has just closed holds its files for a moment longer. */
async function openFiles(sqlite: Sqlite3Static): Promise<SAHPoolUtil> {
  const options = {
    directory,
    preserveOnInitFailure: true, // Otherwise a failed opening deletes the database.
    forceReinitIfPreviouslyFailed: true,
  };
  const start = performance.now();
  for (;;) {
    try {
      const pool = await sqlite.installOpfsSAHPoolVfs(options);
      return pool.isPaused() ? await pool.unpauseVfs() : pool;
    } catch (error) {
      const isHeld = error instanceof DOMException && error.name === 'NoModificationAllowedError';
      if (!isHeld || performance.now() - start > patienceMillis) throw error;
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
  }
}
