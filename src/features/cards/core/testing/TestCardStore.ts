import { prepareTables } from '../database/cardsSchema';
import { isPrepared } from '../database/preparedMark';
import { CardsExchange } from '../exchange/CardsExchange';
import { restoreBackup } from '../exchange/restoreBackup';
import type { RestoredCards } from '../exchange/restoreCards';
import { CardStore, type CardStoreOptions } from '../store/CardStore';

/** The store together with what else the app's worker does in its database. */
export class TestCardStore extends CardStore {
  readonly exchange = new CardsExchange(this.parts);

  constructor(options: CardStoreOptions) {
    if (!isPrepared(options.sql)) options.sql.transaction(() => prepareTables(options.sql));
    super(options);
  }

  /** Without a stay in the trash of which others would hear. */
  deleteThreadsForEver(ids: readonly string[]): readonly string[] {
    const statement = 'UPDATE cards_threads SET deleted_at = coalesce(deleted_at, created_at) WHERE id = ?';
    for (const id of ids) this.parts.sql.run(statement, [id]);
    return this.deleteTrashedThreads(ids);
  }

  restore(backup: RestoredCards): void {
    restoreBackup(this.parts, backup);
  }
}
