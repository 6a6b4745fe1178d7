import { sha256 } from 'hash-wasm';
import { CardsSyncOperation, isJsonMap, type JsonMap, type ReceivedSyncOperation } from '#features/cards/core';
import { parsedOrNull } from '../remote/remoteRecords';

/** One card, item, template or list as it lies in the platform's cloud. */
export interface CardsNativeSyncRecord {
  readonly entityType: string;
  readonly entityId: string;
  /** The same entity gives the same text on every device. */
  readonly payloadJson: string;
  readonly payloadHash: string;
  readonly isDeleted: boolean;
  readonly updatedAtMicros: number;
  readonly updatedByDevice: string;
  readonly schemaVersion: number;
  /** Which state of the record this one takes the place of; only the cloud can read it. */
  readonly systemFieldsBase64?: string | undefined;
}

/** What became of a record that was sent. */
export interface CardsNativeSendOutcome {
  readonly entityType: string;
  readonly entityId: string;
  readonly accepted: boolean;
  readonly serverChangeTag: string | null;
  readonly systemFieldsBase64: string | null;
  readonly errorCode: string;
  readonly errorMessage: string;
}

/** A card that lives on tells in its record which deletion it outlived: there is one record for both. */
const outlivedKey = 'outlivedDeletion';

export const CardsNativeSyncRecord = {
  /** Of what `describeEntity` tells. */
  async ofOperations(
    operations: readonly CardsSyncOperation[],
    systemFieldsBase64: string | undefined,
  ): Promise<CardsNativeSyncRecord | null> {
    const latest = operations.at(-1);
    if (!latest) return null;
    const { entityType, entityId, action, updatedAtMicros, deviceId } = latest;
    const isDeleted = action === 'delete';
    const outlived = operations.length > 1 ? operations[0] : null;
    const deletion = outlived && { updatedAtMicros: outlived.updatedAtMicros, deviceId: outlived.deviceId };
    const payloadJson = canonicalJsonOf({ ...latest.payload, ...(deletion && { [outlivedKey]: deletion }) });
    return {
      entityType,
      entityId,
      payloadJson,
      payloadHash: await sha256(payloadJson),
      isDeleted,
      updatedAtMicros,
      updatedByDevice: deviceId,
      schemaVersion: 1,
      ...(systemFieldsBase64 && { systemFieldsBase64 }),
    };
  },

  fromMap(value: unknown): CardsNativeSyncRecord {
    const map = isJsonMap(value) ? value : {};
    const { isDeleted } = map;
    return {
      entityType: textIn(map, 'entityType') || 'thread',
      entityId: textIn(map, 'entityId'),
      payloadJson: textIn(map, 'payloadJson'),
      payloadHash: textIn(map, 'payloadHash'),
      isDeleted: isDeleted === true || isDeleted === 1,
      updatedAtMicros: integerIn(map, 'updatedAtMicros') ?? 0,
      updatedByDevice: textIn(map, 'updatedByDevice'),
      schemaVersion: integerIn(map, 'schemaVersion') ?? 1,
      systemFieldsBase64: textIn(map, 'systemFieldsBase64').trim() || undefined,
    };
  },

  /** Nothing when it does not say of what it is or who wrote it. */
  async toOperations(record: CardsNativeSyncRecord): Promise<readonly ReceivedSyncOperation[]> {
    const { entityType, entityId, isDeleted, updatedAtMicros, updatedByDevice, payloadJson } = record;
    if (!entityId || !updatedByDevice) return [];
    const parsed = parsedOrNull((): unknown => JSON.parse(payloadJson));
    const { [outlivedKey]: outlived, ...payload } = isJsonMap(parsed) ? parsed : {};
    const latest: ReceivedSyncOperation = {
      opId: `cloudkit-native:${await nativeRecordName(record)}`,
      deviceId: updatedByDevice,
      entityType,
      entityId,
      action: isDeleted ? 'delete' : 'upsert',
      updatedAtMicros,
      payload,
      deferredAttempts: 0,
    };
    if (!isJsonMap(outlived)) return [latest];
    const before = { entityType, entityId, ...outlived, opId: `${latest.opId}:deletion`, action: 'delete' };
    return [CardsSyncOperation.fromJson(before), latest];
  },
};

export function sendOutcomeFromMap(value: unknown): CardsNativeSendOutcome {
  const map = isJsonMap(value) ? value : {};
  return {
    entityType: textIn(map, 'entityType') || 'thread',
    entityId: textIn(map, 'entityId'),
    accepted: map.accepted === true,
    serverChangeTag: textIn(map, 'serverChangeTag') || null,
    systemFieldsBase64: textIn(map, 'systemFieldsBase64').trim() || null,
    errorCode: textIn(map, 'errorCode').trim(),
    errorMessage: textIn(map, 'errorMessage').trim(),
  };
}

/** The same on every device, so that all write to one record. */
export async function nativeRecordName({ entityType, entityId }: { entityType: string; entityId: string }) {
  return `entity_${entityType}_${await sha256(entityId)}`;
}

export const entityKeyOf = ({ entityType, entityId }: { entityType: string; entityId: string }) =>
  `${entityType}::${entityId}`;

function canonicalJsonOf(value: unknown): string {
  return JSON.stringify(value, (_, part: unknown) => {
    if (!isJsonMap(part)) return part;
    return Object.fromEntries(Object.entries(part).sort(([one], [other]) => (one < other ? -1 : 1)));
  });
}

function textIn(map: JsonMap, key: string): string {
  const value = map[key];
  return typeof value === 'string' ? value : '';
}

function integerIn(map: JsonMap, key: string): number | null {
  const value = map[key];
  return typeof value === 'number' ? Math.trunc(value) : null;
}
