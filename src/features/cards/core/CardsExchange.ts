import type { Clock, Preferences, Sql } from '#platform';
import { blobHashesOfOperations, sharedBlobHashes } from './blobReferences';
import { CardDeletions } from './CardDeletions';
import { CardDrafts } from './CardDrafts';
import type { CardsDatabase } from './CardsDatabase';
import type { CardsSyncMetaStore } from './CardsSyncMetaStore';
import type { CardsSyncOperation, ReceivedSyncOperation } from './CardsSyncOperation';
import type { CardsWriter } from './CardsWriter';
import { EntityVersions } from './EntityVersions';
import { IncomingOperations, type RefusedOperation } from './IncomingOperations';
import { OutlivedCards } from './OutlivedCards';
import { SnapshotOperations } from './SnapshotOperations';
import type { StarterCards } from './StarterCards';
import { WaitingOperations } from './WaitingOperations';

/** What this device tells others of its cards, and hears from them. */
export class CardsExchange {
  private readonly incoming: IncomingOperations;
  private readonly snapshot: SnapshotOperations;

  constructor(
    private readonly sql: Sql,
    database: CardsDatabase,
    private readonly sync: CardsSyncMetaStore,
    private readonly writer: CardsWriter,
    private readonly starters: StarterCards,
    private readonly preferences: Preferences,
    clock: Clock,
  ) {
    const versions = new EntityVersions(database, sync);
    const waiting = new WaitingOperations(sql);
    const deletions = new CardDeletions(sql);
    const drafts = new CardDrafts(sql);
    const outlived = new OutlivedCards(database, sync, deletions, versions, drafts, writer, preferences);
    this.incoming = new IncomingOperations(database, sync, versions, waiting, outlived, drafts, writer, preferences);
    this.snapshot = new SnapshotOperations(database, sync, deletions, versions, preferences, clock);
  }

  /** This installation's id among the user's devices. */
  get deviceId(): string {
    return this.sync.ensureSyncDeviceId();
  }

  /** Changes of other devices. Those that cannot be used are left out and given back. */
  applyIncomingOperations(operations: readonly ReceivedSyncOperation[]): readonly RefusedOperation[] {
    return this.incoming.apply(operations);
  }

  /** Once this device is one of several: the user has seen the cards that each of them begins with. */
  removeStarters(): void {
    this.writer.commit((now) => this.writer.removeStarters(now));
  }

  /** Changes that other devices do not have yet, oldest first. */
  listPendingOperations(limit = 200): readonly CardsSyncOperation[] {
    return this.sync.listPendingOperations(limit);
  }

  listPendingIds(): readonly string[] {
    return this.sync.listPendingIds();
  }

  /** After they were sent. */
  deletePendingOperations(opIds: readonly string[]): void {
    this.sync.deleteOperations(opIds);
  }

  /** The files, by hash, that come with these changes. */
  filesOf(operations: readonly ReceivedSyncOperation[]): readonly string[] {
    return blobHashesOfOperations(operations);
  }

  /** Those that come with everything that this device shares. */
  listSharedFiles(): readonly string[] {
    return sharedBlobHashes(this.sql, this.preferences);
  }

  /** From now on the cards that the app began with are everybody's. */
  shareStarters(): void {
    this.writer.commit(() => this.writer.shareStarters());
  }

  /** Everything that this device shares, with recorded versions and deletions. */
  buildSnapshotOperations(): readonly CardsSyncOperation[] {
    this.shareStarters();
    return [...this.snapshot.parts()].flat();
  }

  /** The same part by part, and without the cards that only this device began with. */
  snapshotParts(): Iterable<readonly CardsSyncOperation[]> {
    return this.snapshot.parts(this.starters.list());
  }

  /** Everything that this device shares, as new changes. */
  buildBootstrapOperations(): readonly CardsSyncOperation[] {
    return this.writer.commit(() => {
      this.writer.shareStarters();
      return this.snapshot.buildAsNew();
    });
  }
}
