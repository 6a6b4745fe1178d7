import type { CardsExchange, CardsSyncOperation, ReceivedSyncOperation } from '#features/cards/core';
import type { Clock, Sql } from '#platform';
import { cloudFailure } from '../remote/cloudFailure';
import type { SyncEventLog } from '../remote/SyncEventLog';
import type { FilePlace, OnTaken, SyncRoute, TellProgress } from '../remote/SyncRoute';
import { SyncTargetState } from '../remote/SyncTargetState';
import type { SyncFiles } from '../transfers/SyncFiles';
import type { CardsCloudKitNativeBridge } from './CardsCloudKitNativeBridge';
import { CardsNativeSyncRecord, entityKeyOf } from './CardsNativeSyncRecord';
import { NativeRecordMemory } from './NativeRecordMemory';
import { NativeRecordSender, type UnsentEntity } from './NativeRecordSender';
import { recordFiles } from './recordFiles';

const batchLength = 200;
const mostDeferrals = 2;
const lookMicros = 10_000_000;

interface RecordRouteServices {
  readonly bridge: CardsCloudKitNativeBridge;
  readonly sql: Sql;
  readonly clock: Clock;
  readonly exchange: CardsExchange;
  readonly files: SyncFiles;
}

/** Through the platform's cloud, which keeps one record for each card, item, template and list. */
export class RecordRoute implements SyncRoute {
  readonly files: FilePlace;
  readonly limitShares = 0;
  private readonly state: SyncTargetState;
  private readonly memory: NativeRecordMemory;
  private readonly sender: NativeRecordSender;
  private looking: Promise<unknown> = Promise.resolve();
  private lookedAtMicros = 0;

  constructor(
    private readonly services: RecordRouteServices,
    target: string,
    private readonly record: SyncEventLog['record'],
    private readonly tell: TellProgress,
    private readonly onTaken: OnTaken,
  ) {
    const { bridge, sql, clock, exchange, files } = services;
    this.state = new SyncTargetState(sql, clock, target);
    this.files = { remote: recordFiles(bridge), target, record };
    this.memory = new NativeRecordMemory(sql, clock, target);
    this.sender = new NativeRecordSender(bridge, this.memory, exchange, files, this.files, () => this.takeIn());
  }

  get isJoined(): boolean {
    return this.state.isBootstrapped;
  }

  async hasNews(): Promise<boolean> {
    // The shell tells of most changes by itself.
    const age = this.services.clock.now().micros - this.lookedAtMicros;
    if (age >= 0 && age < lookMicros) return false;
    this.lookedAtMicros = this.services.clock.now().micros;
    const news = this.look();
    this.looking = news.catch(() => {});
    return news;
  }

  async begin(): Promise<void> {
    await this.looking; // What is fetched there would be missing here.
    await this.services.bridge.restoreState(this.memory.changeToken);
    await this.services.bridge.ensureZoneAndSubscription();
  }

  async send(): Promise<void> {
    const { exchange } = this.services;
    if (!this.isJoined) await this.publishAll();
    const deferred = new Map<string, CardsSyncOperation>();
    for (let sentCount = 0; ; ) {
      const waiting = exchange.listPendingOperations(batchLength + deferred.size);
      const batch = waiting.filter(({ opId }) => !deferred.has(opId)).slice(0, batchLength);
      if (batch.length === 0) break;
      this.record('native_pending_operations_push', { count: batch.length, pushedCount: sentCount });
      this.tell('pushing', sentCount, sentCount + batch.length);
      for (const { changes } of await this.sender.send(entitiesOf(batch))) {
        for (const change of changes) deferred.set(change.opId, change);
      }
      sentCount += batch.length;
    }
    await this.saveToken();
    const cycles = Math.max(0, ...[...deferred.values()].map(({ deferredAttempts }) => deferredAttempts + 1));
    if (cycles <= mostDeferrals) return;
    throw cloudFailure(
      `CloudKit native save deferred for ${deferred.size} pending operation(s) after ${cycles} sync cycle(s).`,
    );
  }

  async receive(): Promise<null> {
    this.tell('pulling');
    const fetchedCount = await this.takeIn();
    this.tell('pulling', fetchedCount, fetchedCount);
    await this.saveToken();
    return null;
  }

  async tidy(): Promise<void> {}

  /** Sends all that this device has. What was sent before an interruption does not go again. */
  private async publishAll(): Promise<void> {
    const { exchange } = this.services;
    await this.takeIn(); // Two devices may have begun with the same lists.
    if (this.memory.isEmpty) exchange.shareStarters();
    else exchange.removeStarters();
    const changes = new Map(
      entitiesOf(exchange.listPendingOperations(Number.MAX_SAFE_INTEGER)).map((entity) => [
        entityKeyOf(entity),
        entity,
      ]),
    );
    const entities = new Map<string, UnsentEntity>();
    for (const part of exchange.snapshotParts()) {
      for (const { entityType, entityId } of part) {
        const key = entityKeyOf({ entityType, entityId });
        entities.set(key, changes.get(key) ?? { entityType, entityId, changes: [] });
      }
    }
    const all = [...entities.values()];
    let completed = 0;
    let leftCount = 0;
    this.tell('pushing', completed, all.length);
    for (let start = 0; start < all.length; start += batchLength) {
      const batch = all.slice(start, start + batchLength);
      const unsent: UnsentEntity[] = [];
      for (const entity of batch) if (!(await this.isSent(entity))) unsent.push(entity);
      if (unsent.length > 0) leftCount += (await this.sender.send(unsent)).length;
      await giveWay();
      completed += batch.length;
      this.tell('pushing', completed, all.length);
    }
    if (leftCount > 0) throw cloudFailure(`CloudKit native save failed for ${leftCount} record(s): not sent`);
    this.state.markBootstrapped();
  }

  /** Another way to the others may have brought a later version with the same content. */
  private async isSent(entity: UnsentEntity): Promise<boolean> {
    const known = entity.changes.length === 0 ? this.memory.find(entity) : null;
    if (!known) return false;
    const record = await CardsNativeSyncRecord.ofOperations(this.services.exchange.describeEntity(entity), undefined);
    const fields = ['payloadHash', 'updatedAtMicros', 'updatedByDevice'] as const;
    return record !== null && fields.every((field) => record[field] === known[field]);
  }

  private async look(): Promise<boolean> {
    const { bridge, exchange } = this.services;
    await bridge.restoreState(this.memory.changeToken);
    const operations = await operationsOf(await bridge.fetchChanges());
    return exchange.withoutApplied(latestOf(operations)).length > 0;
  }

  /** Gives how many records the cloud told of. */
  private async takeIn(): Promise<number> {
    const { bridge, exchange } = this.services;
    const records = await bridge.fetchChanges();
    this.record('native_fetch_changes_done', { fetchedCount: records.length });
    const operations = await operationsOf(records);
    this.onTaken(exchange.withoutApplied(latestOf(operations)));
    for (let start = 0; start < operations.length; start += batchLength) {
      const batch = operations.slice(start, start + batchLength);
      for (const { error } of exchange.applyIncomingOperations(batch)) this.record('v2_operation_omitted', { error });
      await giveWay();
    }
    exchange.endIncoming();
    await this.memory.save(records.filter(({ entityId }) => entityId));
    exchange.sendWhereLater(latestOf(operations));
    return records.length;
  }

  private async saveToken(): Promise<void> {
    this.memory.saveChangeToken(await this.services.bridge.exportState());
  }
}

/** Others use the database meanwhile. */
const giveWay = () => new Promise((resolve) => setTimeout(resolve));

function entitiesOf(operations: readonly CardsSyncOperation[]): readonly UnsentEntity[] {
  const entities = new Map<string, CardsSyncOperation[]>();
  for (const operation of operations) {
    const changes = entities.get(entityKeyOf(operation));
    if (changes) changes.push(operation);
    else entities.set(entityKeyOf(operation), [operation]);
  }
  return [...entities.values()].flatMap((changes) => {
    const [first] = changes;
    return first ? [{ entityType: first.entityType, entityId: first.entityId, changes }] : [];
  });
}

/** Cards first, because their items need them. */
async function operationsOf(records: readonly CardsNativeSyncRecord[]): Promise<readonly ReceivedSyncOperation[]> {
  const operations: ReceivedSyncOperation[] = [];
  for (const record of records) operations.push(...(await CardsNativeSyncRecord.toOperations(record)));
  const isCard = ({ entityType }: ReceivedSyncOperation) => entityType === 'thread';
  return [...operations.filter(isCard), ...operations.filter((operation) => !isCard(operation))];
}

/** Without the deletions that cards outlived. */
function latestOf(operations: readonly ReceivedSyncOperation[]): readonly ReceivedSyncOperation[] {
  return [...new Map(operations.map((operation) => [entityKeyOf(operation), operation])).values()];
}
