import { parseJsonDateTime, type SqlRow } from '#platform';
import type { CardsSyncOperation } from '../records/CardsSyncOperation';
import { CardsSyncEntityType } from '../records/enums';
import { lenientBool, lenientInt, strictNumberAsInteger, strictText } from '../records/valueCoding';
import { type ChangeVersion, isLater } from './outlivingVersion';

/** The last change that was applied to one entity. It stays after a deletion. */
export interface CardsSyncEntityMeta {
  readonly entityType: CardsSyncEntityType;
  readonly entityId: string;
  readonly updatedAtMicros: number;
  /** The time to show for it. `updatedAtMicros` runs ahead of the present once any device's clock was ahead. */
  readonly changedAtMicros?: number | undefined;
  readonly updatedByDevice: string;
  readonly isDeleted: boolean;
}

export const CardsSyncEntityMeta = {
  /** The columns of cards_sync_entity_meta. */
  toRow(meta: CardsSyncEntityMeta): SqlRow {
    return {
      entity_type: meta.entityType,
      entity_id: meta.entityId,
      updated_at_micros: meta.updatedAtMicros,
      changed_at_micros: meta.changedAtMicros ?? null,
      updated_by_device: meta.updatedByDevice,
      is_deleted: Number(meta.isDeleted),
    };
  },

  fromRow(row: SqlRow): CardsSyncEntityMeta {
    return {
      entityType: CardsSyncEntityType.decode(strictText(row, 'entity_type'), 'thread'),
      entityId: strictText(row, 'entity_id') ?? '',
      updatedAtMicros: strictNumberAsInteger(row, 'updated_at_micros') ?? 0,
      changedAtMicros: lenientInt(row.changed_at_micros) ?? undefined,
      updatedByDevice: strictText(row, 'updated_by_device') ?? '',
      isDeleted: lenientBool(row.is_deleted),
    };
  },

  ofOperation(operation: Omit<CardsSyncOperation, 'opId' | 'deferredAttempts'>): CardsSyncEntityMeta {
    const { entityType, entityId, updatedAtMicros, deviceId, action, payload } = operation;
    const shown = lenientInt(payload.changedAtMicros) ?? parseJsonDateTime(payload.updatedAt)?.micros;
    const changedAtMicros = Math.max(0, Math.min(shown ?? updatedAtMicros, updatedAtMicros));
    const isDeleted = action === 'delete';
    return { entityType, entityId, updatedAtMicros, changedAtMicros, updatedByDevice: deviceId, isDeleted };
  },

  /** The later change wins; at the same time the device whose id sorts last, so that all devices decide alike. */
  incomingWins(stored: CardsSyncEntityMeta | null, incoming: ChangeVersion): boolean {
    return !stored || isLater(incoming, CardsSyncEntityMeta.versionOf(stored));
  },

  versionOf({ updatedAtMicros, updatedByDevice }: CardsSyncEntityMeta): ChangeVersion {
    return { updatedAtMicros, deviceId: updatedByDevice };
  },
};
