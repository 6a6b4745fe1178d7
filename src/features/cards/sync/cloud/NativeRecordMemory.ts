import type { Clock, Sql } from '#platform';
import { type CardsNativeSyncRecord, nativeRecordName } from './CardsNativeSyncRecord';

type EntityName = Pick<CardsNativeSyncRecord, 'entityType' | 'entityId'>;

/** What the cloud was last seen to hold. */
type KnownRecord = Pick<
  CardsNativeSyncRecord,
  'payloadHash' | 'updatedAtMicros' | 'updatedByDevice' | 'systemFieldsBase64'
>;

interface SeenRecord extends EntityName, KnownRecord {
  readonly serverChangeTag?: string | null;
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

  find({ entityType, entityId }: EntityName): KnownRecord | null {
    const row = this.sql.first('SELECT * FROM cards_sync_native_record_meta WHERE entity_type = ? AND entity_id = ?', [
      entityType,
      entityId,
    ]);
    if (!row) return null;
    const fields = row.system_fields_blob;
    return {
      payloadHash: String(row.payload_hash),
      updatedAtMicros: Number(row.updated_at_micros),
      updatedByDevice: String(row.updated_by_device),
      systemFieldsBase64: fields instanceof Uint8Array ? btoa(String.fromCharCode(...fields)) : undefined,
    };
  }

  async save(records: readonly SeenRecord[]): Promise<void> {
    const names = await Promise.all(records.map(nativeRecordName));
    const now = this.clock.nowMicros();
    this.sql.transaction(() => {
      for (const [place, record] of records.entries()) {
        this.sql.run(
          `INSERT OR REPLACE INTO cards_sync_native_record_meta (entity_type, entity_id, record_name, payload_hash,
             server_change_tag, system_fields_blob, updated_at_micros, updated_by_device, last_published_at_micros)
           VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)`,
          [
            record.entityType,
            record.entityId,
            names[place] ?? '',
            record.payloadHash,
            record.serverChangeTag ?? null,
            decodeSystemFields(record.systemFieldsBase64),
            record.updatedAtMicros,
            record.updatedByDevice,
            now,
          ],
        );
      }
    });
  }

  /** Of a record that this device has not seen; what it holds stays unknown. */
  async saveSystemFields({ entityType, entityId }: EntityName, systemFieldsBase64: string): Promise<void> {
    const unknown = { payloadHash: '', updatedAtMicros: 0, updatedByDevice: '' };
    await this.save([{ entityType, entityId, ...unknown, systemFieldsBase64 }]);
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
