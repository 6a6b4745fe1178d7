import type { CardsSyncEntityType } from './enums';

/** The last change that was applied to one entity. It stays after a deletion. */
export interface CardsSyncEntityMeta {
  readonly entityType: CardsSyncEntityType;
  readonly entityId: string;
  readonly updatedAtMicros: number;
  readonly updatedByDevice: string;
  readonly isDeleted: boolean;
}
