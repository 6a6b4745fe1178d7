import type { CardsSyncOperation } from './CardsSyncOperation';
import { isJsonMap } from './valueCoding';

/** Who wrote in a text, by device, and when last. So each device finds out whether others know its words. */
export type TextWriters = Readonly<Record<string, number>>;

/** Stands for all devices in a restored text, which takes the place of whatever they wrote before. */
export const everyone = '';

/** Nothing where nobody has changed the text since it was made. */
export function readTextWriters(value: unknown): { readonly textWriters?: TextWriters } {
  const writers = isJsonMap(value) ? Object.entries(value).filter(([, time]) => typeof time === 'number') : [];
  return writers.length > 0 ? { textWriters: Object.fromEntries(writers) as TextWriters } : {};
}

/** An earlier version of the app does not tell who wrote. Its text stands as a whole, on all devices alike. */
export function withTextWriters({ payload, updatedAtMicros }: Pick<CardsSyncOperation, 'payload' | 'updatedAtMicros'>) {
  return { textWriters: { [everyone]: updatedAtMicros }, ...payload };
}

/** When a device wrote last in the text that these writers know. */
export function lastMicros(writers: TextWriters, device: string): number {
  return Math.max(writers[device] ?? 0, writers[everyone] ?? 0);
}

/** Whether a text has, or was made of, all that others wrote in another one. */
export function knowsAll(writers: TextWriters, others: TextWriters): boolean {
  return Object.entries(others).every(([device, micros]) => lastMicros(writers, device) >= micros);
}

/** Those of a text that has the words of both. */
export function withWriters(writers: TextWriters, others: TextWriters): TextWriters {
  const later = Object.entries(others).filter(([device, micros]) => micros > (writers[device] ?? 0));
  return { ...writers, ...Object.fromEntries(later) };
}
