/** A stored setting. A whole number and a double stay apart: 1 and 1.0 are different values to other devices. */
export type PreferenceValue =
  | { readonly type: 'text'; readonly value: string }
  | { readonly type: 'integer'; readonly value: number }
  | { readonly type: 'double'; readonly value: number }
  | { readonly type: 'boolean'; readonly value: boolean }
  | { readonly type: 'textList'; readonly value: readonly string[] };

/** New values by key; null removes an entry. */
export type PreferenceChanges = ReadonlyMap<string, PreferenceValue | null>;

/** Settings by key. Reads come from memory and see every write at once; a key of another type reads as null. */
export interface Preferences {
  getText(key: string): string | null;
  getInteger(key: string): number | null;
  getDouble(key: string): number | null;
  getBoolean(key: string): boolean | null;
  getTextList(key: string): readonly string[] | null;
  setText(key: string, value: string): void;
  setInteger(key: string, value: number): void;
  setDouble(key: string, value: number): void;
  setBoolean(key: string, value: boolean): void;
  setTextList(key: string, value: readonly string[]): void;
  remove(key: string): void;
  has(key: string): boolean;
  /** All entries whose key begins with the prefix; with an empty prefix, everything. */
  entries(prefix: string): ReadonlyMap<string, PreferenceValue>;
  /** Changes these entries in one step: when the app ends in the middle of it, all or none are stored. */
  change(changes: PreferenceChanges): void;
  /** Replaces all entries in one step. */
  replaceAll(entries: ReadonlyMap<string, PreferenceValue>): void;
}
