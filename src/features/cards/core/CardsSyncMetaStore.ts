import { type Clock, formatTime, type Preferences, type Sql } from '#platform';
import type { CardsSyncEntityMeta } from './CardsSyncEntityMeta';
import type { CardsSyncEntityType, CardsSyncOperationAction } from './enums';
import { newUuidV4 } from './newUuidV4';
import type { JsonMap } from './valueCoding';

const deviceIdKey = 'cards_webdav_sync_device_id_v1';

export interface LocalChange {
  readonly entityType: CardsSyncEntityType;
  readonly entityId: string;
  readonly action: CardsSyncOperationAction;
  readonly payload: JsonMap;
  /** The time of the change; the logical clock moves it past everything seen so far. */
  readonly micros: number;
}

/** Keeps what synchronisation must know: changes waiting to be sent, and the last change of each entity. */
export class CardsSyncMetaStore {
  constructor(
    private readonly sql: Sql,
    private readonly clock: Clock,
    private readonly preferences: Preferences,
  ) {}

  /** Belongs in the transaction of the change itself. Only the latest change of an entity waits to be sent. */
  recordLocalChange({ entityType, entityId, action, payload, micros }: LocalChange): void {
    const version = this.nextLogicalMicros(micros);
    const device = this.ensureSyncDeviceId();
    this.forgetWaitingChange(entityType, entityId);
    this.sql.run(
      `INSERT INTO cards_sync_outbox (op_id, device_id, entity_type, entity_id, action, updated_at_micros,
         payload_json, deferred_attempts, created_at) VALUES (?, ?, ?, ?, ?, ?, ?, 0, ?)`,
      [
        newUuidV4(),
        device,
        entityType,
        entityId,
        action,
        version,
        JSON.stringify(payload),
        formatTime(this.clock.now()),
      ],
    );
    this.upsertEntityMeta({
      entityType,
      entityId,
      updatedAtMicros: version,
      updatedByDevice: device,
      isDeleted: action === 'delete',
    });
  }

  /** The deletion of a card tells other devices about its items too; here they only leave their mark. */
  markMessagesDeleted(threadId: string, micros: number): void {
    this.sql.run(
      `DELETE FROM cards_sync_outbox WHERE entity_type = 'message' AND entity_id IN
         (SELECT thread_id || '::' || id FROM cards_messages WHERE thread_id = ?)`,
      [threadId],
    );
    this.sql.run(
      `INSERT INTO cards_sync_entity_meta (entity_type, entity_id, updated_at_micros, updated_by_device, is_deleted)
       SELECT 'message', thread_id || '::' || id, ?, ?, 1 FROM cards_messages WHERE thread_id = ?
       ON CONFLICT (entity_type, entity_id) DO UPDATE SET updated_at_micros = excluded.updated_at_micros,
         updated_by_device = excluded.updated_by_device, is_deleted = 1`,
      [micros, this.ensureSyncDeviceId(), threadId],
    );
  }

  upsertEntityMeta(meta: CardsSyncEntityMeta): void {
    this.sql.run(
      `INSERT INTO cards_sync_entity_meta (entity_type, entity_id, updated_at_micros, updated_by_device, is_deleted)
       VALUES (?, ?, ?, ?, ?)
       ON CONFLICT (entity_type, entity_id) DO UPDATE SET updated_at_micros = excluded.updated_at_micros,
         updated_by_device = excluded.updated_by_device, is_deleted = excluded.is_deleted`,
      [meta.entityType, meta.entityId, meta.updatedAtMicros, meta.updatedByDevice, meta.isDeleted ? 1 : 0],
    );
  }

  /** This installation's id; it never changes. */
  ensureSyncDeviceId(): string {
    const stored = this.preferences.getText(deviceIdKey)?.trim();
    if (stored) return stored;
    const minted = newUuidV4();
    this.preferences.setText(deviceIdKey, minted);
    return minted;
  }

  private forgetWaitingChange(entityType: CardsSyncEntityType, entityId: string): void {
    this.sql.run('DELETE FROM cards_sync_outbox WHERE entity_type = ? AND entity_id = ?', [entityType, entityId]);
  }

  private nextLogicalMicros(micros: number): number {
    const row = this.sql.first(
      `INSERT INTO cards_sync_logical_clock (key, last_logical_micros) VALUES ('default', ?)
       ON CONFLICT (key) DO UPDATE SET last_logical_micros = max(last_logical_micros + 1, excluded.last_logical_micros)
       RETURNING last_logical_micros`,
      [micros],
    );
    return Number(row?.last_logical_micros);
  }
}
