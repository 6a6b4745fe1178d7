import sqliteUrl from '@sqlite.org/sqlite-wasm/sqlite3.wasm?url';
import type { StoreOpening } from './serveStore';

// It is made ready while the code loads. Where that fails, `openStoredSql` gets it by itself.
globalThis.earlySqlite = WebAssembly.compileStreaming(fetch(sqliteUrl)).catch(() => null);

// Nothing else is here: Safari runs a worker's first script once more when a later one imports from it, and two stores would
// want the same files.
import('./serveStore').catch(({ name, message }: Error) => {
  const opening: StoreOpening = { error: { name, message } };
  postMessage(opening);
});
