import type { CardsSyncMetaStore } from './CardsSyncMetaStore';
import type { CardsSyncOperation, ReceivedSyncOperation } from './CardsSyncOperation';
import type { CardsWriter } from './CardsWriter';
import type { IncomingOperations, RefusedOperation } from './IncomingOperations';
import type { SnapshotOperations } from './SnapshotOperations';

/** What this device tells others of its cards, and hears from them. */
export class CardsExchange {
  constructor(
    private readonly incoming: IncomingOperations,
    private readonly sync: CardsSyncMetaStore,
    private readonly snapshot: SnapshotOperations,
    private readonly writer: CardsWriter,
  ) {}

  /** Changes of other devices. Those that cannot be used are left out and given back. */
  applyIncomingOperations(operations: readonly ReceivedSyncOperation[]): readonly RefusedOperation[] {
    return this.incoming.apply(operations);
  }

  /** Changes that other devices do not have yet, oldest first. */
  listPendingOperations(limit = 200): readonly CardsSyncOperation[] {
    return this.sync.listPendingOperations(limit);
  }

  /** After they were sent. */
  deletePendingOperations(opIds: readonly string[]): void {
    this.sync.deleteOperations(opIds);
  }

  /** Everything that this device shares, with recorded versions and deletions. */
  buildSnapshotOperations(): readonly CardsSyncOperation[] {
    this.writer.commit(() => this.writer.shareStarters());
    return this.snapshot.build();
  }

  /** Everything that this device shares, as new changes. */
  buildBootstrapOperations(): readonly CardsSyncOperation[] {
    this.writer.commit(() => this.writer.shareStarters());
    return this.snapshot.buildAsNew();
  }
}
