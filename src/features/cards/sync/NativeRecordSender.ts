import type { CardsExchange, CardsSyncOperation } from '#features/cards/core';
import type { CardsCloudKitNativeBridge } from './CardsCloudKitNativeBridge';
import { type CardsNativeSendOutcome, CardsNativeSyncRecord, entityKeyOf } from './CardsNativeSyncRecord';
import { cloudFailure } from './cloudFailure';
import { decodeSystemFields, type NativeRecordMemory } from './NativeRecordMemory';
import type { SyncFiles } from './SyncFiles';
import type { FilePlace } from './SyncRoute';

/** One entity that others need, with its changes that wait to be sent. */
export interface UnsentEntity extends Pick<CardsSyncOperation, 'entityType' | 'entityId'> {
  readonly changes: readonly CardsSyncOperation[];
}

export interface SendResult {
  readonly acceptedCount: number;
  /** Changes that have to wait for the next run. */
  readonly deferred: readonly CardsSyncOperation[];
}

const longestList = 5;

/** Sends entities as records, each as it is now. */
export class NativeRecordSender {
  constructor(
    private readonly bridge: CardsCloudKitNativeBridge,
    private readonly memory: NativeRecordMemory,
    private readonly exchange: CardsExchange,
    private readonly storedFiles: SyncFiles,
    private readonly place: FilePlace,
    private readonly takeInChanges: () => Promise<unknown>,
  ) {}

  async send(entities: readonly UnsentEntity[], retriesConflicts = true): Promise<SendResult> {
    const { place, bridge, exchange } = this;
    const states = entities.map((entity) => {
      const state = exchange.describeEntity(entity);
      return state.length > 0 ? state : entity.changes.slice(-1); // An item that went with its card.
    });
    await this.storedFiles.send(place, exchange.filesOf(states.flat())); // Before others hear of them.
    const records = new Map<string, CardsNativeSyncRecord>();
    for (const state of states) {
      const known = state[0] && this.memory.find(state[0]);
      const record = await CardsNativeSyncRecord.ofOperations(state, known?.systemFieldsBase64);
      if (record) records.set(entityKeyOf(record), record);
    }
    await bridge.enqueue([...records.values()]);
    place.record('native_send_changes_start', { count: records.size });
    const outcomes = new Map((await bridge.sendChanges()).map((outcome) => [entityKeyOf(outcome), outcome]));
    place.record('native_send_changes_outcomes', { outcomeCount: outcomes.size });

    const refused: (readonly [UnsentEntity, CardsNativeSendOutcome | undefined])[] = [];
    let acceptedCount = 0;
    for (const entity of entities) {
      const key = entityKeyOf(entity);
      const [record, outcome] = [records.get(key), outcomes.get(key)];
      if (record && !outcome?.accepted) refused.push([entity, outcome]);
      else {
        if (record && outcome) await this.keepAccepted(record, outcome);
        exchange.deletePendingOperations(entity.changes.map(({ opId }) => opId));
        acceptedCount++;
      }
    }
    const failures = refused.flatMap(([, outcome]) => (outcome && !isDeferrable(outcome) ? [outcome] : []));
    const conflicts = refused.filter(([, outcome]) => outcome && isConflict(outcome));
    const retried = retriesConflicts && failures.length === 0 ? conflicts : [];
    const again = new Set(retried.map(([entity]) => entity));
    const deferred = refused
      .filter(([entity, outcome]) => !again.has(entity) && (!outcome || isDeferrable(outcome)))
      .flatMap(([entity]) => entity.changes);
    exchange.deferPendingOperations(deferred.map(({ opId }) => opId));
    if (failures.length > 0) throw cloudFailure(failureText(failures));
    if (retried.length === 0) return { acceptedCount, deferred };
    const result = await this.sendAgain(retried, records);
    return { acceptedCount: acceptedCount + result.acceptedCount, deferred: [...deferred, ...result.deferred] };
  }

  private async keepAccepted(record: CardsNativeSyncRecord, outcome: CardsNativeSendOutcome): Promise<void> {
    const systemFieldsBase64 = outcome.systemFieldsBase64 ?? record.systemFieldsBase64;
    await this.memory.save({ ...record, systemFieldsBase64 }, outcome.serverChangeTag);
  }

  /** Another device wrote these meanwhile. Only what still wins over that may take its place. */
  private async sendAgain(
    conflicts: readonly (readonly [UnsentEntity, CardsNativeSendOutcome | undefined])[],
    sent: ReadonlyMap<string, CardsNativeSyncRecord>,
  ): Promise<SendResult> {
    await this.takeInChanges();
    for (const [entity, outcome] of conflicts) {
      const isFetched =
        this.memory.find(entity)?.systemFieldsBase64 !== sent.get(entityKeyOf(entity))?.systemFieldsBase64;
      const fields = outcome?.systemFieldsBase64;
      if (!isFetched && fields) await this.memory.saveSystemFields(entity, fields);
    }
    const waiting = new Set(this.exchange.listPendingIds());
    const left = conflicts
      .map(([entity]) => entity)
      .filter(({ changes }) => changes.some(({ opId }) => waiting.has(opId)));
    const settledCount = conflicts.length - left.length;
    if (left.length === 0) return { acceptedCount: settledCount, deferred: [] };
    const { acceptedCount, deferred } = await this.send(left, false);
    return { acceptedCount: acceptedCount + settledCount, deferred };
  }
}

const isChanged = ({ errorCode }: CardsNativeSendOutcome) => ['serverRecordChanged', 'ck_14'].includes(errorCode);
const isDeferrable = (outcome: CardsNativeSendOutcome) => outcome.errorCode === 'not_sent' || isChanged(outcome);
const isConflict = (outcome: CardsNativeSendOutcome) =>
  isChanged(outcome) && decodeSystemFields(outcome.systemFieldsBase64) !== null;

function failureText(failures: readonly CardsNativeSendOutcome[]): string {
  const texts = failures.slice(0, longestList).map(({ entityType, entityId, errorCode, errorMessage }) => {
    const code = errorCode && `[${errorCode}] `;
    return `${entityType}/${entityId}: ${code}${errorMessage || 'unknown error'}`;
  });
  const rest = failures.length - longestList;
  if (rest > 0) texts.push(`... ${rest} more failure(s)`);
  return `CloudKit native save failed for ${failures.length} record(s): ${texts.join(' | ')}`;
}
