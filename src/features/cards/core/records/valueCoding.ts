/** A decoded JSON object. */
export type JsonMap = Readonly<Record<string, unknown>>;

export function isJsonMap(value: unknown): value is JsonMap {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

// The strict readers take null and a missing key as null; a value of another kind stops the whole record.

export function strictText(map: JsonMap, key: string): string | null {
  return strict(map, key, 'a text', (value) => typeof value === 'string');
}

export function strictBoolean(map: JsonMap, key: string): boolean | null {
  return strict(map, key, 'true or false', (value) => typeof value === 'boolean');
}

export function strictInteger(map: JsonMap, key: string): number | null {
  return strict(map, key, 'a whole number', Number.isInteger);
}

/** Any number, cut to a whole one. */
export function strictNumberAsInteger(map: JsonMap, key: string): number | null {
  const number = strictNumber(map, key);
  return number === null ? null : Math.trunc(number);
}

export function strictNumber(map: JsonMap, key: string): number | null {
  return strict(map, key, 'a number', (value) => typeof value === 'number');
}

export function strictList(map: JsonMap, key: string): readonly unknown[] | null {
  return strict(map, key, 'a list', Array.isArray);
}

export function strictMap(map: JsonMap, key: string): JsonMap | null {
  return strict(map, key, 'an object', isJsonMap);
}

/** For what a record cannot do without. */
export function required<T>(value: T | null, name: string): T {
  if (value === null) throw new TypeError(`"${name}" is missing or unreadable`);
  return value;
}

/** A flag of a table row. */
export function lenientBool(value: unknown, whenMissing = false): boolean {
  if (typeof value === 'number') return value !== 0;
  return typeof value === 'boolean' ? value : whenMissing;
}

export function lenientInt(value: unknown): number | null {
  return typeof value === 'number' ? Math.trunc(value) : null;
}

export function lenientDouble(value: unknown): number | null {
  return typeof value === 'number' ? value : null;
}

export function lenientText(value: unknown): string | null {
  return typeof value === 'string' ? value : null;
}

export function trimmedTextOrNull(value: unknown): string | null {
  return (typeof value === 'string' && value.trim()) || null;
}

/** The trimmed text form of any value; null when nothing is left. */
export function textOfAny(value: unknown): string | null {
  return value === null || value === undefined ? null : String(value).trim() || null;
}

/** The object in a JSON column; empty when the column is, or holds something else. Text that is not JSON throws. */
export function decodeJsonMap(text: string | null): JsonMap {
  const value: unknown = text ? JSON.parse(text) : null;
  return isJsonMap(value) ? value : {};
}

export function decodeJsonList(text: string | null): readonly unknown[] {
  const value: unknown = text ? JSON.parse(text) : null;
  return Array.isArray(value) ? value : [];
}

/** The object in a column that a record can do without: any failure gives null. */
export function decodeOrNull<T>(text: unknown, decode: (map: JsonMap) => T | null): T | null {
  if (typeof text !== 'string' || !text) return null;
  try {
    const value: unknown = JSON.parse(text);
    return isJsonMap(value) ? decode(value) : null;
  } catch {
    return null;
  }
}

function strict<T>(map: JsonMap, key: string, kind: string, isKind: (value: unknown) => boolean): T | null {
  const value = map[key];
  if (value === null || value === undefined) return null;
  if (!isKind(value)) throw new TypeError(`"${key}" is not ${kind}`);
  return value as T;
}
