import type { SqlRow } from '#platform';
import { CardsSyncEntityType, CardsSyncOperationAction } from './enums';
import { decodeJsonMap, isJsonMap, type JsonMap, strictNumberAsInteger, strictText } from './valueCoding';

/** One recorded change of one entity, as it is queued, exchanged and applied. */
export interface CardsSyncOperation {
  readonly opId: string;
  readonly deviceId: string;
  readonly entityType: CardsSyncEntityType;
  readonly entityId: string;
  readonly action: CardsSyncOperationAction;
  /** Time of the change by the logical clock. */
  readonly updatedAtMicros: number;
  /** The entity's exchange form, or for a deletion the ids that name it. */
  readonly payload: JsonMap;
  /** How often sending was put off; never exchanged. */
  readonly deferredAttempts: number;
}

/** An operation of another device, whose version may know more kinds of entities and actions. */
export interface ReceivedSyncOperation extends Omit<CardsSyncOperation, 'entityType' | 'action'> {
  readonly entityType: string;
  readonly action: string;
}

export const CardsSyncOperation = {
  /** False when only a later version of the app can apply it. */
  isKnown(operation: ReceivedSyncOperation): operation is CardsSyncOperation {
    const isKnownAction = CardsSyncOperationAction.find(operation.action) !== null;
    return isKnownAction && CardsSyncEntityType.find(operation.entityType) !== null;
  },

  toJson(operation: ReceivedSyncOperation) {
    return {
      opId: operation.opId,
      deviceId: operation.deviceId,
      entityType: operation.entityType,
      entityId: operation.entityId,
      action: operation.action,
      updatedAtMicros: operation.updatedAtMicros,
      payload: operation.payload,
    };
  },

  fromJson(json: JsonMap): ReceivedSyncOperation {
    return {
      opId: strictText(json, 'opId') ?? '',
      deviceId: strictText(json, 'deviceId') ?? '',
      entityType: strictText(json, 'entityType') ?? 'thread',
      entityId: strictText(json, 'entityId') ?? '',
      action: strictText(json, 'action') ?? 'upsert',
      updatedAtMicros: strictNumberAsInteger(json, 'updatedAtMicros') ?? 0,
      payload: isJsonMap(json.payload) ? json.payload : {},
      deferredAttempts: 0,
    };
  },

  /** A row of cards_sync_outbox. */
  fromRow(row: SqlRow): CardsSyncOperation {
    return {
      opId: strictText(row, 'op_id') ?? '',
      deviceId: strictText(row, 'device_id') ?? '',
      entityType: CardsSyncEntityType.decode(strictText(row, 'entity_type'), 'thread'),
      entityId: strictText(row, 'entity_id') ?? '',
      action: CardsSyncOperationAction.decode(strictText(row, 'action'), 'upsert'),
      updatedAtMicros: strictNumberAsInteger(row, 'updated_at_micros') ?? 0,
      payload: decodeJsonMap(strictText(row, 'payload_json')),
      deferredAttempts: strictNumberAsInteger(row, 'deferred_attempts') ?? 0,
    };
  },
};
