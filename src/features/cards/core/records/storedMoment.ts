import { formatTime, hourMillis, parseJsonDateTime, type Time } from '#platform';

/** The stored text of a moment where it is no local time of this device, such as one from another time zone. */
export interface WrittenText {
  readonly text: string;
  readonly micros: number;
}

export interface StoredMoment {
  readonly time: Time;
  readonly written?: WrittenText;
}

/** No two time zones are further apart. A moment that is belongs to another text. */
const farthestZones = 26 * hourMillis * 1000;

/** The text is local time of wherever it was written; the moment beside it tells when that was. */
export function readMoment(value: unknown, moment: unknown): StoredMoment | null {
  const time = parseJsonDateTime(value);
  if (!time || time.isUtc || moment === time.micros || !Number.isSafeInteger(moment)) return time && { time };
  const micros = Number(moment);
  if (Math.abs(micros - time.micros) > farthestZones) return { time };
  return { time: { micros, isUtc: false }, written: { text: formatTime(time), micros } };
}

/** A changed time leaves the text of the earlier one behind. */
export function momentText(time: Time, written: WrittenText | undefined): string {
  return written?.micros === time.micros ? written.text : formatTime(time);
}
