type JsonObject = Readonly<Record<string, unknown>>;

/** Records on the server may come from any version of the app: what is missing has a default, a wrong type throws. */
export function parseObject(text: string): JsonObject {
  const json: unknown = JSON.parse(text);
  if (typeof json !== 'object' || json === null || Array.isArray(json)) {
    throw new TypeError('The remote file is not a valid object');
  }
  return json as JsonObject;
}

export function textIn(json: JsonObject, key: string): string {
  const value = json[key] ?? '';
  if (typeof value !== 'string') throw new TypeError(`"${key}" is no text`);
  return value;
}

export function integerIn(json: JsonObject, key: string): number {
  const value = json[key] ?? 0;
  if (typeof value !== 'number') throw new TypeError(`"${key}" is no number`);
  return Math.trunc(value);
}

export function parsedOrNull<T>(parse: () => T): T | null {
  try {
    return parse();
  } catch {
    return null;
  }
}
