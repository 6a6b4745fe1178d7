import type { BackupStore } from '#features/cards/backup';
import type { CardStore } from '#features/cards/core';
import type { Preferences, Sql } from '#platform';
import type { StoreSync } from './StoreSync';

/** Backups as the store's worker offers them. Their code is fetched with the first use. */
export class StoreBackup implements Pick<BackupStore, 'read' | 'restore' | 'eraseAll'> {
  private store: BackupStore | null = null;

  constructor(
    private readonly cards: CardStore,
    private readonly preferences: Preferences,
    private readonly sql: Sql,
    private readonly sync: StoreSync,
  ) {}

  read: BackupStore['read'] = async () => (await this.open()).read();

  restore: BackupStore['restore'] = async (...backup) => {
    const store = await this.open();
    return this.sync.runRestoreAndResetSync(() => store.restore(...backup));
  };

  eraseAll: BackupStore['eraseAll'] = async () => {
    const store = await this.open();
    await this.sync.runRestoreAndResetSync(() => store.eraseAll());
  };

  private async open(): Promise<BackupStore> {
    if (!this.store) {
      const { BackupStore } = await import('./backupStore');
      this.store = new BackupStore(this.cards, this.preferences, this.sql);
    }
    return this.store;
  }
}
