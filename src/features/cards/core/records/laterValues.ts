import { parseJson, type SqlRow } from '#platform';
import { isJsonMap, type JsonMap } from './valueCoding';

/**
 * What a later version of the app wrote: fields that this one does not have, and values that it reads as the usual one. They
 * are kept and travel on as they came, as long as nobody here puts something else in their place: a todo that was only moved
 * must not lose its new kind everywhere.
 */
export interface LaterValues {
  readonly later?: JsonMap;
}

/**
 * The record with the later values of what it was read from. `usual` has the value that stands for an unknown one in each
 * field; `others` are known fields that the record has in another form. A field that the later version has emptied is null,
 * and goes on to others as such.
 */
export function withLater<Read extends object>(
  read: Read,
  came: JsonMap,
  usual: JsonMap = {},
  others: readonly string[] = [],
): Read & LaterValues {
  const fields: JsonMap = Object(read);
  const isLater = ([key, value]: [string, unknown]) =>
    key in usual
      ? value != null && fields[key] === usual[key] && value !== usual[key]
      : !(key in fields || others.includes(key));
  const later = Object.entries(came).filter(isLater);
  return later.length > 0 ? { ...read, later: Object.fromEntries(later) } : read;
}

/** The stored or sent form with the later values in their places. */
export function withLaterValues<Written extends JsonMap>(
  written: Written,
  usual: JsonMap,
  { later }: LaterValues,
): Written {
  if (!later) return written;
  const kept = Object.entries(later).filter(([key]) => written[key] === usual[key]);
  return { ...written, ...Object.fromEntries(kept) };
}

/** The column for later fields. Later values of known ones, which `usual` names, stand in the columns of these. */
export function laterRow({ later = {} }: LaterValues, usual: JsonMap = {}): SqlRow {
  const fields = Object.entries(later).filter(([key]) => !(key in usual));
  return { later_json: fields.length > 0 ? JSON.stringify(Object.fromEntries(fields)) : null };
}

export function laterFields({ later_json: text }: SqlRow): JsonMap {
  const fields = typeof text === 'string' ? parseJson(text) : null;
  return isJsonMap(fields) ? fields : {};
}
