import type { CardsDatabase } from './CardsDatabase';
import type { CardsSyncEntityMeta } from './CardsSyncEntityMeta';
import type { CardsSyncMetaStore } from './CardsSyncMetaStore';
import type { CardsSyncEntityType } from './enums';
import { messageEntityMessageId, messageEntityThreadId } from './messageEntity';

/**
 * The version by which an entity of this device competes with those of others. Its mark tells it. Without one, as after
 * a recovery or out of a backup, the change that waits to be sent does, and then the entity's own time.
 */
export class EntityVersions {
  constructor(
    private readonly database: CardsDatabase,
    private readonly sync: CardsSyncMetaStore,
  ) {}

  find(entityType: CardsSyncEntityType, entityId: string): CardsSyncEntityMeta | null {
    const recorded =
      this.sync.readEntityMeta(entityType, entityId) ?? this.sync.readPendingVersion(entityType, entityId);
    if (recorded) return recorded;
    const updatedAtMicros = this.ownMicros(entityType, entityId);
    return updatedAtMicros === null
      ? null
      : { entityType, entityId, updatedAtMicros, updatedByDevice: '', isDeleted: false };
  }

  private ownMicros(entityType: CardsSyncEntityType, entityId: string): number | null {
    try {
      if (entityType === 'thread') return this.database.loadThread(entityId)?.updatedAt.micros ?? null;
      const threadId = entityType === 'message' ? messageEntityThreadId(entityId) : null;
      const item = threadId && this.database.loadMessage(threadId, messageEntityMessageId(entityId) ?? '');
      return item ? Math.max(item.createdAt.micros, item.completedAt?.micros ?? 0) : null;
    } catch {
      return null; // A row that cannot be read gives way to any received one.
    }
  }
}
