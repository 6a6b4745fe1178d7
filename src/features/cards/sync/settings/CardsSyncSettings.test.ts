import { expect, test } from 'vitest';
import { type CredentialStore, openMemorySql, PreferencesTable } from '#platform';
import { CardsSyncSettings } from './CardsSyncSettings';
import { CardsSyncSettingsStore } from './CardsSyncSettingsStore';

const account = { ...CardsSyncSettings.none, serverUrl: 'https://dav.example.org', username: 'anna', password: ' x ' };

test.each([
  [
    'an address without a scheme',
    { serverUrl: ' dav.example.org/files// ' },
    { serverUrl: 'https://dav.example.org/files' },
  ],
  ['a login within the address', { serverUrl: 'http://anna:x@nas:80/dav' }, { serverUrl: 'http://nas:80/dav' }],
  ['blanks around a name, not around a password', { username: ' anna ' }, { username: 'anna' }],
  ['any slashes', { remoteFolder: '  Notes\\Sync// ' }, { remoteFolder: 'Notes/Sync' }],
  ['a way out of the folder', { remoteFolder: '../Notes/./a' }, { remoteFolder: 'Notes/a' }],
  ['no folder', { remoteFolder: '  ' }, { remoteFolder: 'corvelin-sync' }],
  ['the top folder', { remoteFolder: '//' }, { remoteFolder: '/' }],
])('takes %s', (_, typed, stored) => {
  const settings = CardsSyncSettings.normalized({ ...account, ...typed });
  expect(settings).toEqual({ ...account, ...stored });
  expect(CardsSyncSettings.syncTarget({ ...account, ...typed })).toBe(CardsSyncSettings.syncTarget(settings));
});

test('keeps the password apart, and forgets what went wrong with earlier settings', async () => {
  const secrets = new Map<string, string>();
  const credentials = {
    read: async (name) => secrets.get(name) ?? null,
    write: async (name, secret) => void secrets.set(name, secret),
    remove: async (name) => void secrets.delete(name),
  } satisfies CredentialStore;
  const preferences = new PreferencesTable(await openMemorySql());
  const store = new CardsSyncSettingsStore(preferences, credentials);
  expect(await store.load()).toEqual(CardsSyncSettings.none);
  const time = { micros: 1_700_000_000_000_001, isUtc: false };
  store.updateStatus({ lastSyncedAt: time, lastError: 'refused', lastWarning: 'partly' });
  store.updateStatus({ lastWarning: null });
  expect(store.status).toMatchObject({ lastSyncedAt: time, lastError: 'refused', lastWarning: null });

  await store.save(account);
  expect(await store.load()).toEqual(account);
  expect(store.status).toMatchObject({ lastSyncedAt: time, lastError: null });
  expect(JSON.stringify([...preferences.entries('')])).not.toContain(account.password);
});

test('whoever loads the settings while others are saved never gets the password for another server', async () => {
  const secrets = new Map<string, string>();
  const loads: Promise<CardsSyncSettings>[] = [];
  /** Another load begins before and after each step; what it reads takes a while to come. */
  const beside = async <T>(step: () => T): Promise<T> => {
    loads.push(store.load());
    const result = step();
    loads.push(store.load());
    await new Promise(setImmediate);
    return result;
  };
  const credentials = {
    read: async (name) => {
      const secret = secrets.get(name) ?? null;
      for (let turn = 0; turn < 3; turn++) await new Promise(setImmediate);
      return secret;
    },
    write: (name, secret) => beside(() => void secrets.set(name, secret)),
    remove: (name) => beside(() => void secrets.delete(name)),
  } satisfies CredentialStore;
  const store = new CardsSyncSettingsStore(new PreferencesTable(await openMemorySql()), credentials);
  await store.save(account);
  const next = { ...account, serverUrl: 'https://next.example.org', password: 'next' };
  await store.save(next);
  const passwords = new Map([account, next].map(({ serverUrl, password }) => [serverUrl, password]));
  for (const { serverUrl, password } of await Promise.all(loads)) {
    expect(['', passwords.get(serverUrl)]).toContain(password);
  }
  expect(await store.load()).toEqual(next);
});
