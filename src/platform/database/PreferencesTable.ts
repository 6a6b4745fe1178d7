import { parseJson } from '../parseJson';
import type { PreferenceChanges, PreferenceValue } from './Preferences';
import type { Sql, SqlRow, SqlValue } from './Sql';
import { TypedPreferences } from './TypedPreferences';

/**
 * The settings as rows of the card database, so that one transaction changes cards and settings together. Reads go to
 * the table and see what an undone transaction left.
 */
export class PreferencesTable extends TypedPreferences {
  private changedKeys = new Set<string>();

  /** `onChange` gets the stored values of changed keys once the running work is done; null for a removed one. */
  constructor(
    private readonly sql: Sql,
    private readonly onChange: (changes: PreferenceChanges) => void = () => {},
  ) {
    super();
    sql.exec(
      'CREATE TABLE IF NOT EXISTS app_preferences (key TEXT PRIMARY KEY, type TEXT NOT NULL, value) WITHOUT ROWID',
    );
  }

  /** Also the form in which a page sends its own changes. */
  change(changes: PreferenceChanges): void {
    this.sql.transaction(() => {
      for (const [key, value] of changes) this.write(key, value);
    });
  }

  entries(prefix: string): ReadonlyMap<string, PreferenceValue> {
    // The last of all characters ends the range of keys that begin with the prefix.
    const rows = this.sql.all('SELECT * FROM app_preferences WHERE key >= ?1 AND key < ?1 || char(0x10FFFF)', [prefix]);
    return new Map(
      rows.flatMap((row) => {
        const value = valueOfRow(row);
        return value ? [[String(row.key), value]] : [];
      }),
    );
  }

  protected read(key: string): PreferenceValue | null {
    const row = this.sql.first('SELECT type, value FROM app_preferences WHERE key = ?', [key]);
    return row && valueOfRow(row);
  }

  protected write(key: string, value: PreferenceValue | null): void {
    if (value)
      this.sql.run('INSERT OR REPLACE INTO app_preferences VALUES (?, ?, ?)', [key, value.type, columnOf(value)]);
    else this.sql.run('DELETE FROM app_preferences WHERE key = ?', [key]);
    if (this.changedKeys.size === 0) queueMicrotask(() => this.announce());
    this.changedKeys.add(key);
  }

  private announce(): void {
    const keys = this.changedKeys;
    this.changedKeys = new Set();
    this.onChange(new Map([...keys].map((key) => [key, this.read(key)])));
  }
}

function columnOf({ type, value }: PreferenceValue): SqlValue {
  if (type === 'boolean') return value ? 1 : 0;
  return type === 'textList' ? JSON.stringify(value) : value;
}

/** Null for one that cannot be read: a single setting keeps no notes closed. */
function valueOfRow({ type, value }: SqlRow): PreferenceValue | null {
  if (type === 'boolean') return { type, value: value === 1 };
  if (type === 'textList') {
    const list = parseJson(String(value));
    return Array.isArray(list) ? { type, value: list.map(String) } : null;
  }
  const isSound = typeof value === (type === 'text' ? 'string' : 'number');
  return isSound ? ({ type, value } as PreferenceValue) : null;
}
