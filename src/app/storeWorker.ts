import { CardStore, type CardsChange } from '#features/cards/core';
import { openStoredSql, type PreferenceChanges, PreferencesTable, SystemClock, serveCalls } from '#platform';

/** What the page can call. */
export interface StoreServices {
  readonly cards: CardStore;
  readonly preferences: PreferencesTable;
  readonly database: { readonly close: () => void };
}

/** What this worker tells the page by itself, before it answers the call that caused it. */
export type StoreNotice = { readonly cards: CardsChange } | { readonly preferences: PreferenceChanges };

let services: Promise<StoreServices> | null = null;
const notify = serveCalls<StoreServices, StoreNotice>(self, openOnce);
openOnce().catch(() => {}); // The page's first call tries again and tells.

function openOnce(): Promise<StoreServices> {
  services ??= open().catch((error) => {
    services = null;
    throw error;
  });
  return services;
}

async function open(): Promise<StoreServices> {
  const sql = await openStoredSql('cards_v1.sqlite');
  try {
    const preferences = new PreferencesTable(sql, (changes) => notify({ preferences: changes }));
    const cards = new CardStore({
      sql,
      clock: new SystemClock(),
      preferences,
      texts: { senderName: 'Me', receiverName: 'Them' }, // Until the page tells those of the shown language.
      onChanged: (change) => notify({ cards: change }),
      onUnreadable: (row) => console.error('A row cannot be read', row),
    });
    return { cards, preferences, database: { close: () => sql.close() } };
  } catch (error) {
    sql.close();
    throw error;
  }
}
