import type { Clock, Preferences, Sql } from '#platform';
import type { CardsDatabase } from './CardsDatabase';
import type { CardsSyncMetaStore } from './CardsSyncMetaStore';
import type { CardsWriter } from './CardsWriter';
import type { EntityVersions } from './EntityVersions';
import type { StarterCards } from './StarterCards';

/** What synchronisation and restoring work with. Their code is fetched once they begin: no start has to wait for it. */
export interface CardStoreParts {
  readonly sql: Sql;
  readonly database: CardsDatabase;
  readonly sync: CardsSyncMetaStore;
  readonly versions: EntityVersions;
  readonly writer: CardsWriter;
  readonly starters: StarterCards;
  readonly preferences: Preferences;
  readonly clock: Clock;
}
