import sqliteUrl from '@sqlite.org/sqlite-wasm/sqlite3.wasm?url';
import type { StoreOpening } from './serveStore';

globalThis.earlySqlite = WebAssembly.compileStreaming(fetch(sqliteUrl)); // Meanwhile the code loads.

// Nothing else is here: Safari runs a worker's first script once more when a later one imports from it, and two stores would
// want the same files.
import('./serveStore').catch(({ name, message }: Error) => {
  const opening: StoreOpening = { error: { name, message } };
  postMessage(opening);
});
