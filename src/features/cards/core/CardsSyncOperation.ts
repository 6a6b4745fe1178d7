import type { CardsSyncEntityType, CardsSyncOperationAction } from './enums';
import type { JsonMap } from './valueCoding';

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
