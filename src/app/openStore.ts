import { callRemote, StoredPreferences } from '#platform';
import type { StoreNotice, StoreServices } from './storeWorker';

const patienceMillis = 3000;

/** The user's data as the page sees it. */
export interface Store {
  readonly preferences: StoredPreferences;
  /** Finishes all earlier calls first; later ones fail. */
  close(): Promise<void>;
}

/** Starts the worker that holds the database; only the tab that owns the store may. */
export async function openStore(): Promise<Store> {
  const worker = new Worker(new URL('./storeWorker.ts', import.meta.url), { type: 'module', name: 'store' });
  const connection = new AbortController();
  const end = (reason: Error) => {
    connection.abort(reason);
    worker.terminate();
  };
  let preferences: StoredPreferences | null = null;
  worker.onerror = (event) => {
    if (!preferences) end(new Error(event.message || 'The store could not be started'));
  };
  const services = callRemote<StoreServices, StoreNotice>(worker, {
    signal: connection.signal,
    onNotice: (notice) => preferences?.applyStoredChanges(notice.preferences),
  });
  const close = async () => {
    const timer = setTimeout(() => end(new Error('The store did not close in time')), patienceMillis);
    await services.database.close().finally(() => {
      clearTimeout(timer);
      end(new Error('The app runs in another tab now'));
    });
  };
  try {
    preferences = new StoredPreferences(await services.preferences.entries(''), services.preferences.change);
  } catch (error) {
    end(new Error('The store is closed'));
    throw error;
  }
  void navigator.storage.persist?.();
  return { preferences, close };
}
