import { effect } from '@preact/signals';
import { beforeEach, expect, test } from 'vitest';
import { openMemorySql } from './openMemorySql';
import type { PreferenceChanges, Preferences } from './Preferences';
import { PreferencesTable } from './PreferencesTable';
import type { Sql } from './Sql';
import { StoredPreferences } from './StoredPreferences';

let sql: Sql;
beforeEach(async () => {
  sql = await openMemorySql();
});
const none = async () => {};
const kinds: [string, () => Preferences][] = [
  ['the table', () => new PreferencesTable(sql)],
  ['the page', () => new StoredPreferences(new Map(), none)],
];

test.each(kinds)('%s keeps every type apart', (_, open) => {
  const preferences = open();
  preferences.setText('text', '7');
  preferences.setInteger('integer', 1709618829120005);
  preferences.setDouble('double', 1);
  preferences.setBoolean('boolean', false);
  preferences.setTextList('list', ['a', '']);
  expect(preferences.getText('text')).toBe('7');
  expect(preferences.getInteger('integer')).toBe(1709618829120005);
  expect(preferences.getDouble('double')).toBe(1);
  expect(preferences.getInteger('double')).toBeNull();
  expect(preferences.getBoolean('boolean')).toBe(false);
  expect(preferences.getTextList('list')).toEqual(['a', '']);
  preferences.remove('boolean');
  expect(preferences.getBoolean('boolean')).toBeNull();
  expect([preferences.has('boolean'), preferences.has('list')]).toEqual([false, true]);
});

test.each(kinds)('%s gives the entries of a prefix and replaces all at once', (_, open) => {
  const preferences = open();
  for (const key of ['height_1', 'height%', 'heighs', 'heigh', 'Height_', 'height_é']) preferences.setText(key, 'x');
  expect([...preferences.entries('height').keys()].sort()).toEqual(['height%', 'height_1', 'height_é']);
  preferences.replaceAll(new Map([['heigh', { type: 'integer', value: 1 }]]));
  expect([...preferences.entries('')]).toEqual([['heigh', { type: 'integer', value: 1 }]]);
});

test.each([
  ['textList', '["Home", '],
  ['textList', '"Home"'],
  ['integer', 'many'],
  ['text', 7],
])('a %s that holds %s is left out, and the others are there', (type, value) => {
  const preferences = new PreferencesTable(sql);
  preferences.setText('sound', 'x');
  sql.run('INSERT INTO app_preferences VALUES (?, ?, ?)', ['odd', type, value]);
  expect([...preferences.entries('').keys()]).toEqual(['sound']);
  expect(preferences.has('odd')).toBe(false);
});

test('settings written in an undone transaction are undone and never announced', async () => {
  const announced: PreferenceChanges[] = [];
  const table = new PreferencesTable(sql, (changes) => announced.push(changes));
  table.setText('order', 'a');
  const work = () => {
    table.setText('order', 'b');
    throw new Error('no');
  };
  expect(() => sql.transaction(work)).toThrow('no');
  await null;
  expect(table.getText('order')).toBe('a');
  expect(announced).toEqual([new Map([['order', { type: 'text', value: 'a' }]])]);
});

test('the page sends each write at once and follows the store, except where it wrote later itself', async () => {
  const sent: PreferenceChanges[] = [];
  let confirm = () => {};
  const preferences = new StoredPreferences(new Map(), (changes) => {
    sent.push(changes);
    return new Promise((resolve) => {
      confirm = resolve;
    });
  });
  const shown: (string | null)[] = [];
  effect(() => void shown.push(preferences.getText('theme')));
  const fromStore = (value: string) => preferences.applyStoredChanges(new Map([['theme', { type: 'text', value }]]));

  fromStore('dark');
  preferences.setText('theme', 'light');
  expect(sent).toEqual([new Map([['theme', { type: 'text', value: 'light' }]])]);
  fromStore('dark'); // Sent before the store heard of the write.
  confirm();
  await new Promise(setImmediate);
  fromStore('system');
  expect(shown).toEqual([null, 'dark', 'light', 'system']);
});
