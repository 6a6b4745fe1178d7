import { openStoredSql, type PreferenceChanges, PreferencesTable, serveCalls } from '#platform';

/** What the page can call in this worker. */
export interface StoreServices {
  readonly preferences: PreferencesTable;
  readonly database: { close(): void };
}

/** What this worker tells the page by itself. */
export interface StoreNotice {
  readonly preferences: PreferenceChanges;
}

let services: Promise<StoreServices> | null = null;

const notify = serveCalls<StoreServices, StoreNotice>(self, () => {
  services ??= open().catch((error) => {
    services = null;
    throw error;
  });
  return services;
});

async function open(): Promise<StoreServices> {
  const sql = await openStoredSql('cards_v1.sqlite');
  const preferences = new PreferencesTable(sql, (changes) => notify({ preferences: changes }));
  return { preferences, database: { close: () => sql.close() } };
}
