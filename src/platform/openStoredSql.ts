import openSqlite, { type Database, type SAHPoolUtil, type Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import type { Sql } from './Sql';
import { WasmSql } from './WasmSql';

const directory = 'database';
const patienceMillis = 5000;
const diskPauseMillis = 1000;

let loading: Promise<Sqlite3Static> | null = null;

function loadSqlite(): Promise<Sqlite3Static> {
  loading ??= openSqlite().catch((error) => {
    loading = null;
    throw error;
  });
  return loading;
}

/** Opens a database in the browser's own file system; only a dedicated worker can, and only one at a time. */
export async function openStoredSql(fileName: string): Promise<Sql> {
  const sqlite = await loadSqlite();
  const pool = await openFiles(sqlite);
  let database: Database | null = null;
  try {
    database = new pool.OpfsSAHPoolDb(`/${fileName}`);
    // The log needs shared memory unless the exclusive lock is chosen first.
    database.exec('PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL');
    database.exec('PRAGMA foreign_keys = ON');
  } catch (error) {
    database?.close();
    pool.pauseVfs();
    throw error;
  }
  const stopWriting = writeToDiskInPauses(sqlite, database);
  return new WasmSql(sqlite, database, () => {
    stopWriting();
    pool.pauseVfs();
  });
}

/** A tab that has just closed holds its files for a moment longer. */
async function openFiles(sqlite: Sqlite3Static): Promise<SAHPoolUtil> {
  const options = {
    directory,
    preserveOnInitFailure: true, // Otherwise a failed opening deletes the database.
    forceReinitIfPreviouslyFailed: true,
    verbosity: 0,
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

/**
 * A commit hands its data to the system, which a killed tab survives, and does not wait for the disk: every keystroke is
 * one. An empty battery would take what the disk has not got, so it gets everything a moment later.
 */
function writeToDiskInPauses(sqlite: Sqlite3Static, database: Database): () => void {
  let timer: ReturnType<typeof setTimeout> | null = null;
  const write = () => {
    timer = null;
    database.exec('PRAGMA wal_checkpoint');
  };
  const onCommit = () => {
    timer ??= setTimeout(write, diskPauseMillis);
    return 0;
  };
  sqlite.capi.sqlite3_commit_hook(database, onCommit, 0);
  return () => clearTimeout(timer ?? undefined);
}
