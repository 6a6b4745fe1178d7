import openSqlite from '@sqlite.org/sqlite-wasm';
import { WasmSql } from './WasmSql';

let library: ReturnType<typeof openSqlite> | undefined;

/** A new, empty database that is gone when it closes. Works in Node too. */
export async function openMemorySql(): Promise<WasmSql> {
  library ??= openSqlite();
  const sqlite = await library;
  return new WasmSql(sqlite, new sqlite.oo1.DB(':memory:'));
}
