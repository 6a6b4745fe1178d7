import type { CardsSyncEntityType, CardsSyncOperationAction } from './enums';
import { isJsonMap, type JsonMap, strictNumberAsInteger, strictText } from './valueCoding';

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
};
