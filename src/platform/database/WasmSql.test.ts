import openSqlite from '@sqlite.org/sqlite-wasm';
import { beforeEach, expect, test } from 'vitest';
import { openMemorySql } from './openMemorySql';
import type { Sql } from './Sql';
import { WasmSql } from './WasmSql';

let sql: Sql;
beforeEach(async () => {
  sql = await openMemorySql();
  sql.exec('CREATE TABLE notes (id INTEGER PRIMARY KEY, body ANY UNIQUE); CREATE TABLE marks (note REFERENCES notes)');
});
const bodies = () => sql.all('SELECT body FROM notes ORDER BY id').map((row) => row.body);
const add = (body: string) => sql.run('INSERT INTO notes (body) VALUES (?)', [body]);

test.each([
  [1709618829120005],
  [-1709618829120005],
  [2 ** 31],
  [0.1],
  ['\uFEFFgrüße 👋 مرحبا'],
  [''],
  ['a\0b'],
  ['👋'.repeat(10_000)],
  [null],
  [new Uint8Array([0, 1, 255])],
])('%j comes back as it was stored', (value) => {
  sql.run('INSERT INTO notes (body) VALUES (?)', [value]);
  expect(sql.first('SELECT body FROM notes')).toEqual({ body: value });
});

test('microseconds are stored as whole numbers', () => {
  sql.run('INSERT INTO notes (body) VALUES (?)', [1709618829120005]);
  expect(sql.first('SELECT typeof(body) AS type FROM notes')).toEqual({ type: 'integer' });
});

test('nobody who gets hold of the file can read words that were deleted', async () => {
  const sqlite = await openSqlite();
  const database = new sqlite.oo1.DB(':memory:');
  const diary = new WasmSql(sqlite, database);
  const isInFile = () => new TextDecoder().decode(sqlite.capi.sqlite3_js_db_export(database)).includes('My secret');
  diary.exec("CREATE TABLE notes (body); INSERT INTO notes VALUES ('My secret')");
  expect(isInFile()).toBe(true);
  diary.run('DELETE FROM notes');
  expect(isInFile()).toBe(false);
});

test('an error undoes the whole transaction and keeps the text of SQLite', () => {
  const work = () => {
    add('a');
    sql.transaction(() => add('b'));
    add('a');
  };
  expect(() => sql.transaction(work)).toThrow('UNIQUE constraint failed: notes.body');
  expect(bodies()).toEqual([]);
  expect(add('c')).toBe(1);
  expect(() => sql.run('INSERT INTO marks VALUES (99)')).toThrow('FOREIGN KEY constraint failed');
});

test('a failed transaction inside another one undoes only its own part', () => {
  sql.transaction(() => {
    add('a');
    expect(() =>
      sql.transaction(() => {
        add('b');
        throw new Error('no');
      }),
    ).toThrow('no');
    add('c');
  });
  expect(bodies()).toEqual(['a', 'c']);
});

test('after SQLite itself gave up a transaction, nothing of the rest is stored', () => {
  const work = () => {
    expect(() => sql.run("INSERT OR ROLLBACK INTO notes (id, body) VALUES (1, 'b')")).toThrow('UNIQUE');
    add('c');
  };
  add('a');
  expect(() => sql.transaction(work)).toThrow('undone');
  expect(bodies()).toEqual(['a']);
});

test('a value too few is an error and never the one of the call before', () => {
  const insert = 'INSERT INTO notes (id, body) VALUES (?, ?)';
  sql.run(insert, [1, 'a']);
  expect(() => sql.run(insert, [2])).toThrow('2 values expected');
});

test('a new column shows in statements used before', () => {
  add('a');
  const statement = 'SELECT * FROM notes';
  expect(sql.first(statement)).toEqual({ id: 1, body: 'a' });
  sql.exec("ALTER TABLE notes ADD COLUMN color TEXT DEFAULT 'red'");
  expect(sql.all(statement)).toEqual([{ id: 1, body: 'a', color: 'red' }]);
});
