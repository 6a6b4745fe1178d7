import openSqlite, { type Database, type SAHPoolUtil, type Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import { explainSqliteError } from './sqliteErrors';
import { storedSqlFolder } from './storedSqlFiles';
import { WasmSql } from './WasmSql';

const patienceMillis = 5000;
/** The database, its log and its journal. */
const neededFiles = 3;
const diskPauseMillis = 1000;
/** When the disk takes nothing more at the moment. */
const fullDiskPauseMillis = 30_000;

declare global {
  /** What `storeWorker` began. */
  var earlySqlite: Promise<WebAssembly.Module | null> | undefined;
}

let openings = 0;
let loading: Promise<Sqlite3Static> | null = null;

function loadSqlite(): Promise<Sqlite3Static> {
  loading ??= startSqlite().catch((error) => {
    loading = null;
    throw error;
  });
  return loading;
}

async function startSqlite(): Promise<Sqlite3Static> {
  const module = await globalThis.earlySqlite;
  if (!module) return openSqlite();
  const open = openSqlite as (options: object) => Promise<Sqlite3Static>; // Its types know of none.
  return new Promise((resolve, reject) => {
    const instantiateWasm = (imports: WebAssembly.Imports, use: (instance: WebAssembly.Instance) => void) => {
      WebAssembly.instantiate(module, imports).then(use).catch(reject);
    };
    open({ instantiateWasm }).then(resolve, reject);
  });
}

/**
 * Opens a database in the browser's own file system; only a dedicated worker can, and only one at a time. With `content`, it
 * begins as that.
 */
export async function openStoredSql(fileName: string, content?: () => Uint8Array): Promise<WasmSql> {
  const sqlite = await loadSqlite();
  const pool = await openFiles(sqlite);
  let database: Database | null = null;
  try {
    if (content) void pool.importDb(`/${fileName}`, content()); // Bytes are there at once.
    database = new pool.OpfsSAHPoolDb(`/${fileName}`);
    // The log needs shared memory unless the exclusive lock is chosen first.
    database.exec('PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL');
  } catch (error) {
    database?.close();
    pool.pauseVfs();
    throw explainSqliteError(error);
  }
  const stopWriting = writeToDiskInPauses(sqlite, database);
  return new WasmSql(sqlite, database, (areFilesGone) => {
    stopWriting();
    if (!areFilesGone) pool.pauseVfs(); // Chromium never ends the closing of files that it has cleared away.
  });
}

/** A tab that has just closed holds its files for a moment longer. */
async function openFiles(sqlite: Sqlite3Static): Promise<SAHPoolUtil> {
  const options = {
    name: `files${++openings}`, // The library does not look for the files of a known name again.
    directory: storedSqlFolder,
    preserveOnInitFailure: true, // Otherwise a failed opening deletes the database.
    forceReinitIfPreviouslyFailed: true,
    verbosity: 0,
  };
  const start = performance.now();
  let isFull = false;
  for (;;) {
    try {
      const pool = await sqlite.installOpfsSAHPoolVfs(options);
      await pool.reserveMinimumCapacity(neededFiles); // The very first start may have ended before all were made.
      return pool;
    } catch (error) {
      const reason = error instanceof DOMException ? error.name : '';
      if (reason === 'QuotaExceededError' && !isFull) {
        isFull = true;
        passNextTrial();
        continue;
      }
      const isHeld = reason === 'NoModificationAllowedError';
      if (!isHeld || performance.now() - start > patienceMillis) throw error;
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
  }
}

/**
 * Before it opens its files, the library tries the file system with a new one. A full device has no room for that, but its
 * notes are there to be read.
 */
function passNextTrial(): void {
  const { storage } = navigator;
  const file = { createSyncAccessHandle: async () => ({ close: () => {} }) };
  const folder = { getFileHandle: async () => file, removeEntry: async () => {} };
  const getDirectory = async () => {
    Reflect.deleteProperty(storage, 'getDirectory');
    return folder;
  };
  Object.defineProperty(storage, 'getDirectory', { value: getDirectory, configurable: true });
}

/**
 * A commit hands its data to the system, which a killed tab survives, and does not wait for the disk: every keystroke is
 * one. An empty battery would take what the disk has not got, so it gets everything a moment later.
 */
function writeToDiskInPauses(sqlite: Sqlite3Static, database: Database): () => void {
  let timer: ReturnType<typeof setTimeout> | null = null;
  const write = () => {
    timer = null;
    try {
      database.exec('PRAGMA wal_checkpoint');
    } catch (error) {
      console.warn('The disk takes nothing more; what is stored waits beside the database.', error);
      timer = setTimeout(write, fullDiskPauseMillis);
    }
  };
  const onCommit = () => {
    timer ??= setTimeout(write, diskPauseMillis);
    return 0;
  };
  sqlite.capi.sqlite3_commit_hook(database, onCommit, 0);
  return () => clearTimeout(timer ?? undefined);
}
