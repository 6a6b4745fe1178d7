import type { Clock, Sql } from '#platform';
import { type CardsNativeSyncRecord, nativeRecordName } from './CardsNativeSyncRecord';

type EntityName = Pick<CardsNativeSyncRecord, 'entityType' | 'entityId'>;

export interface CardsNativeRecordMeta {
  /** Of what the cloud was last seen to hold; empty when this device has something later. */
  readonly payloadHash: string;
  readonly systemFieldsBase64: string | undefined;
}

/** What this device remembers of the records in the platform's cloud. */
export class NativeRecordMemory {
  constructor(
    private readonly sql: Sql,
    private readonly clock: Clock,
    private readonly target: string,
  ) {}

  /** Up to where the changes of others were fetched. */
  get changeToken(): Uint8Array {
    const row = this.sql.first(
      `SELECT token_blob FROM cards_sync_native_change_token WHERE sync_target = ? AND kind = 'cards'`,
      [this.target],
    );
    return row?.token_blob instanceof Uint8Array ? row.token_blob : new Uint8Array();
  }

  saveChangeToken(token: Uint8Array): void {
    this.sql.run(`INSERT OR REPLACE INTO cards_sync_native_change_token VALUES (?, 'cards', ?, ?)`, [
      this.target,
      token,
      this.clock.nowMicros(),
    ]);
  }

  /** Neither this device nor another has written anything yet, as far as this one knows. */
  get isEmpty(): boolean {
    return this.sql.first('SELECT 1 FROM cards_sync_native_record_meta LIMIT 1') === null;
  }

  find({ entityType, entityId }: EntityName): CardsNativeRecordMeta | null {
    const row = this.sql.first(
      `SELECT payload_hash, system_fields_blob FROM cards_sync_native_record_meta
       WHERE entity_type = ? AND entity_id = ?`,
      [entityType, entityId],
    );
    const fields = row?.system_fields_blob;
    const systemFieldsBase64 = fields instanceof Uint8Array ? btoa(String.fromCharCode(...fields)) : undefined;
    return row && { payloadHash: String(row.payload_hash ?? ''), systemFieldsBase64 };
  }

  async save(
    record: EntityName & { readonly payloadHash: string; readonly systemFieldsBase64?: string | null | undefined },
    serverChangeTag: string | null = null,
  ): Promise<void> {
    const { entityType, entityId, payloadHash, systemFieldsBase64 } = record;
    const recordName = await nativeRecordName(record);
    this.sql.run('INSERT OR REPLACE INTO cards_sync_native_record_meta VALUES (?, ?, ?, ?, ?, ?, ?)', [
      entityType,
      entityId,
      recordName,
      payloadHash,
      serverChangeTag,
      decodeSystemFields(systemFieldsBase64),
      this.clock.nowMicros(),
    ]);
  }
}

export function decodeSystemFields(text: string | null | undefined): Uint8Array | null {
  if (!text) return null;
  try {
    return Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
  } catch {
    return null;
  }
}
