import { CardStore } from './CardStore';
import { CardsExchange } from './CardsExchange';
import { restoreBackup } from './restoreBackup';
import type { RestoredCards } from './restoreCards';

/** The store together with what else the app's worker does in its database. */
export class TestCardStore extends CardStore {
  readonly exchange = new CardsExchange(this.parts);

  restore(backup: RestoredCards): void {
    restoreBackup(this.parts, backup);
  }
}
