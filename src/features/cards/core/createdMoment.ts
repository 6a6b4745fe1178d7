import { formatTime, parseJsonDateTime, type Sql, type Time } from '#platform';

/** When an item was made. */
export interface Creation {
  readonly createdAt: Time;
  /** The stored text of this very moment where it is no local time of this device, such as one from another time zone. */
  readonly createdAtText?: { readonly text: string; readonly micros: number };
}

/** No two time zones are further apart. A moment that is belongs to another text. */
const farthestZones = 26 * 60 * 60 * 1_000_000;

/** The text is local time of wherever it was written; the moment beside it tells when that was. */
export function readCreation(value: unknown, moment: unknown): Creation | null {
  const createdAt = parseJsonDateTime(value);
  if (!createdAt || createdAt.isUtc || moment === createdAt.micros || !Number.isSafeInteger(moment)) {
    return createdAt && { createdAt };
  }
  const micros = Number(moment);
  if (Math.abs(micros - createdAt.micros) > farthestZones) return { createdAt };
  return { createdAt: { micros, isUtc: false }, createdAtText: { text: formatTime(createdAt), micros } };
}

/** A changed `createdAt` leaves the text of the earlier one behind. */
export function creationText({ createdAt, createdAtText }: Creation): string {
  return createdAtText?.micros === createdAt.micros ? createdAtText.text : formatTime(createdAt);
}

/** Items from before moments were stored: their texts count as local time. */
export function storeMissingMoments(sql: Sql): void {
  for (const row of sql.all('SELECT rowid, created_at FROM cards_messages WHERE created_at_micros IS NULL')) {
    const micros = parseJsonDateTime(row.created_at)?.micros ?? null;
    sql.run('UPDATE cards_messages SET created_at_micros = ? WHERE rowid = ?', [micros, row.rowid ?? null]);
  }
}
