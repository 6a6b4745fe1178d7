import type { Clock, Preferences } from '#platform';
import type { CardDeletions } from './CardDeletions';
import { CardMessage } from './CardMessage';
import type { CardsDatabase } from './CardsDatabase';
import { CardsOverviewOrder } from './CardsOverviewOrder';
import { CardsSyncEntityMeta } from './CardsSyncEntityMeta';
import type { CardsSyncMetaStore } from './CardsSyncMetaStore';
import type { CardsSyncOperation } from './CardsSyncOperation';
import { CardTemplate } from './CardTemplate';
import { CardThread } from './CardThread';
import type { EntityVersions } from './EntityVersions';
import type { CardsSyncEntityType } from './enums';
import { threadMessageKey } from './messageEntity';
import { newUuidV4 } from './newUuidV4';
import { loadOverviewOrder } from './overviewOrders';
import { loadStickyBackgroundImageLibrary } from './stickyBackgroundImageLibrary';
import type { JsonMap } from './valueCoding';

type Entity = Pick<CardsSyncOperation, 'entityType' | 'entityId' | 'payload'>;

/** Everything that this device shares, as changes that another device can start from. */
export class SnapshotOperations {
  constructor(
    private readonly database: CardsDatabase,
    private readonly sync: CardsSyncMetaStore,
    private readonly deletions: CardDeletions,
    private readonly versions: EntityVersions,
    private readonly preferences: Preferences,
    private readonly clock: Clock,
  ) {}

  /** Every entity with its recorded version and device; deletions too. */
  build(withoutThreads: readonly string[] = []): readonly CardsSyncOperation[] {
    const left = new Set(withoutThreads);
    const cards = this.threads().filter((card) => !left.has(card.entityId));
    const items = this.messages().filter((item) => !left.has(String(item.payload.threadId)));
    const entities = new Map([...cards, ...items, ...this.others()].map((item) => [keyOf(item), item]));
    const recorded = this.sync.loadAllEntityMeta().flatMap((meta): CardsSyncOperation[] => {
      const entity = entities.get(keyOf(meta));
      entities.delete(keyOf(meta));
      const { updatedByDevice: deviceId, updatedAtMicros, changedAtMicros } = meta;
      if (meta.isDeleted) {
        return [operation({ ...meta, payload: { changedAtMicros } }, 'delete', deviceId, updatedAtMicros)];
      }
      if (!entity) return [];
      const payload = { ...entity.payload, changedAtMicros };
      return [operation({ ...entity, payload }, 'upsert', deviceId, updatedAtMicros)];
    });
    const deviceId = this.sync.ensureSyncDeviceId();
    const others = [...entities.values()].map((entity) => {
      const version = this.versions.find(entity.entityType, entity.entityId)?.updatedAtMicros ?? 0;
      return operation(entity, 'upsert', deviceId, version);
    });
    // First, so that a new device takes of these cards only what counts.
    const outlived = this.deletions
      .listOutlived()
      .map((meta) => operation({ ...meta, payload: {} }, 'delete', meta.updatedByDevice, meta.updatedAtMicros));
    return [...outlived, ...recorded, ...others];
  }

  /** Everything as a new change of this device, each card followed by its items. */
  buildAsNew(): readonly CardsSyncOperation[] {
    const cards = new Map(this.threads().map((card) => [card.entityId, [card]]));
    for (const message of this.messages()) cards.get(String(message.payload.threadId))?.push(message);
    return this.asNew([...[...cards.values()].flat(), ...this.others()]);
  }

  /** New are their versions alone: they go on showing when they were changed. */
  private asNew(entities: readonly Entity[]): readonly CardsSyncOperation[] {
    const deviceId = this.sync.ensureSyncDeviceId();
    const first = this.sync.logicalClock.next(this.clock.nowMicros(), entities.length);
    const operations = entities.map((entity, place) => {
      const known = this.versions.find(entity.entityType, entity.entityId);
      const payload = { ...entity.payload, changedAtMicros: known?.changedAtMicros ?? known?.updatedAtMicros };
      return operation({ ...entity, payload }, 'upsert', deviceId, first + place);
    });
    // Here, too, what is older must not win over them.
    for (const each of operations) this.sync.upsertEntityMeta(CardsSyncEntityMeta.ofOperation(each));
    return operations;
  }

  private threads(): readonly Entity[] {
    const library = loadStickyBackgroundImageLibrary(this.preferences);
    return this.database.loadCardThreads().map((card) => entity('thread', card.id, CardThread.toJson(card, library)));
  }

  private messages(): readonly Entity[] {
    return this.database
      .loadAllMessages()
      .map((item) => entity('message', threadMessageKey(item.threadId, item.id), CardMessage.toSyncJson(item)));
  }

  private others(): readonly Entity[] {
    const templates = this.database
      .loadCardTemplates()
      .map((template) => entity('template', template.id, CardTemplate.toJson(template)));
    const orders = (['sticky', 'chats', 'stickyLinear'] as const).map((kind) => {
      const order = CardsOverviewOrder.toJson(loadOverviewOrder(this.preferences, kind));
      return entity('overviewOrder', CardsOverviewOrder.entityId(kind), order);
    });
    return [...templates, ...orders];
  }
}

function entity(entityType: CardsSyncEntityType, entityId: string, payload: JsonMap): Entity {
  return { entityType, entityId, payload };
}

function keyOf({ entityType, entityId }: Pick<Entity, 'entityType' | 'entityId'>): string {
  return `${entityType}::${entityId}`;
}

function operation(
  { entityType, entityId, payload }: Entity,
  action: CardsSyncOperation['action'],
  deviceId: string,
  updatedAtMicros: number,
): CardsSyncOperation {
  return { opId: newUuidV4(), deviceId, entityType, entityId, action, updatedAtMicros, payload, deferredAttempts: 0 };
}
