import { CardStore, type CardStoreOptions } from './CardStore';
import { CardsExchange } from './CardsExchange';
import { prepareTables } from './cardsSchema';
import { isPrepared } from './preparedMark';
import { restoreBackup } from './restoreBackup';
import type { RestoredCards } from './restoreCards';

/** The store together with what else the app's worker does in its database. */
export class TestCardStore extends CardStore {
  readonly exchange = new CardsExchange(this.parts);

  constructor(options: CardStoreOptions) {
    if (!isPrepared(options.sql)) options.sql.transaction(() => prepareTables(options.sql));
    super(options);
  }

  restore(backup: RestoredCards): void {
    restoreBackup(this.parts, backup);
  }
}
