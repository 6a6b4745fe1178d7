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

  restore(backup: RestoredCards): void {
    restoreBackup(this.parts, backup);
  }
}
