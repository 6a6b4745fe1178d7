import { CardStore, type CardsChange, type CardTextDefaults } from '#features/cards/core';
import {
  openStoredSql,
  type PreferenceChanges,
  PreferencesTable,
  prepareStoredSql,
  SystemClock,
  serveCalls,
} from '#platform';

/** The message that starts this worker. */
export interface StoreStart {
  readonly port: MessagePort;
  readonly textDefaults: CardTextDefaults;
}

/** What the page can call then. */
export interface StoreServices {
  readonly cards: CardStore;
  readonly preferences: PreferencesTable;
  readonly database: { close(): void };
}

/** What this worker tells the page by itself, before it answers the call that caused it. */
export type StoreNotice = { readonly cards: CardsChange } | { readonly preferences: PreferenceChanges };

prepareStoredSql().catch(() => {}); // Opening tries again and tells.

self.onmessage = ({ data: { port, textDefaults } }: MessageEvent<StoreStart>) => {
  let services: Promise<StoreServices> | null = null;
  const notify = serveCalls<StoreServices, StoreNotice>(port, () => {
    services ??= open(textDefaults, (notice) => notify(notice)).catch((error) => {
      services = null;
      throw error;
    });
    return services;
  });
};

async function open(texts: CardTextDefaults, notify: (notice: StoreNotice) => void): Promise<StoreServices> {
  const sql = await openStoredSql('cards_v1.sqlite');
  try {
    const preferences = new PreferencesTable(sql, (changes) => notify({ preferences: changes }));
    const cards = new CardStore({
      sql,
      clock: new SystemClock(),
      preferences,
      texts,
      onChanged: (change) => notify({ cards: change }),
      onUnreadable: (row) => console.error('A row cannot be read', row),
    });
    return { cards, preferences, database: { close: () => sql.close() } };
  } catch (error) {
    sql.close();
    throw error;
  }
}
