import type { PreferenceChanges, Preferences, PreferenceValue } from './Preferences';

/** The typed readers and writers over whatever keeps the entries. */
export abstract class TypedPreferences implements Preferences {
  protected abstract read(key: string): PreferenceValue | null;
  /** Null removes the entry. */
  protected abstract write(key: string, value: PreferenceValue | null): void;
  abstract entries(prefix: string): ReadonlyMap<string, PreferenceValue>;
  abstract change(changes: PreferenceChanges): void;

  replaceAll(entries: ReadonlyMap<string, PreferenceValue>): void {
    const removed = [...this.entries('').keys()].filter((key) => !entries.has(key));
    this.change(new Map<string, PreferenceValue | null>([...removed.map((key) => [key, null] as const), ...entries]));
  }

  getText = (key: string) => this.readAs<string>('text', key);
  getInteger = (key: string) => this.readAs<number>('integer', key);
  getDouble = (key: string) => this.readAs<number>('double', key);
  getBoolean = (key: string) => this.readAs<boolean>('boolean', key);
  getTextList = (key: string) => this.readAs<readonly string[]>('textList', key);

  setText = (key: string, value: string) => this.write(key, { type: 'text', value });
  setInteger = (key: string, value: number) => this.write(key, { type: 'integer', value });
  setDouble = (key: string, value: number) => this.write(key, { type: 'double', value });
  setBoolean = (key: string, value: boolean) => this.write(key, { type: 'boolean', value });
  setTextList = (key: string, value: readonly string[]) => this.write(key, { type: 'textList', value });

  remove(key: string): void {
    this.write(key, null);
  }

  has(key: string): boolean {
    return this.read(key) !== null;
  }

  private readAs<Value>(type: PreferenceValue['type'], key: string): Value | null {
    const entry = this.read(key);
    return entry?.type === type ? (entry.value as Value) : null;
  }
}
