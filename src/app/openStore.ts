import type { ReadonlySignal } from '@preact/signals';
import { CardsChangeNotifier, type CardsRepository, type CardTextDefaults, type FirstCard } from '#features/cards/core';
import { texts } from '#l10n';
import {
  callRemote,
  errorText,
  type FileStore,
  OpfsFileStore,
  StoredPreferences,
  UnavailableFileStore,
} from '#platform';
import { showTransientMessage } from '#ui_kit';
import { nextStoreWorker } from './nextStoreWorker';
import type { StoreNotice, StoreServices } from './storeWorker';

const patienceMillis = 3000;
/** More cards than a phone shows at first. */
const firstCount = 12;

/** The user's data as the page sees it. */
export interface Store {
  readonly cards: CardsRepository;
  readonly changes: CardsChangeNotifier;
  readonly preferences: StoredPreferences;
  readonly files: FileStore;
  /** The top of the overview as the user left it. The store reads it while the page draws what stands around. */
  readonly firstCards: Promise<readonly FirstCard[]>;
  /** Finishes all earlier calls first; later ones fail. */
  close(): Promise<void>;
}

/** Starts the worker that holds the database; only the tab that owns the store may. */
export async function openStore(textDefaults: ReadonlySignal<CardTextDefaults>): Promise<Store> {
  const worker = nextStoreWorker();
  const connection = new AbortController();
  const end = (reason: Error) => {
    connection.abort(reason);
    worker.terminate();
  };
  const changes = new CardsChangeNotifier();
  const files = openFiles();
  let preferences: StoredPreferences | null = null;
  worker.onerror = (event) => {
    if (!preferences) end(new Error(event.message || 'The store could not be started'));
  };

  const services = callRemote<StoreServices, StoreNotice>(worker, {
    signal: connection.signal,
    onNotice: (notice) => {
      if ('cards' in notice) changes.notify(notice.cards);
      else preferences?.applyStoredChanges(notice.preferences);
    },
  });
  const entries = services.preferences.entries('');
  const firstCards = services.cards.loadFirstCards(firstCount).catch(() => []); // Loading all of them tells why.
  const stopFollowing = textDefaults.subscribe(
    (defaults) => void services.cards.setTextDefaults(defaults).catch(() => {}),
  );
  connection.signal.addEventListener('abort', stopFollowing);
  const close = async () => {
    const timer = setTimeout(() => end(new Error('The store did not close in time')), patienceMillis);
    await services.database.close().finally(() => {
      clearTimeout(timer);
      end(new Error('The app runs in another tab now'));
    });
  };
  try {
    preferences = new StoredPreferences(await entries, (entries) =>
      services.preferences.change(entries).catch(showNotStored),
    );
    void navigator.storage.persist?.();
    return { cards: services.cards, changes, preferences, files: await files, firstCards, close };
  } catch (error) {
    end(new Error('The store is closed'));
    throw error;
  }
}

async function openFiles(): Promise<FileStore> {
  try {
    return await OpfsFileStore.open(await navigator.storage.getDirectory());
  } catch (error) {
    console.error(error);
    return new UnavailableFileStore(error);
  }
}

function showNotStored(error: unknown): void {
  showTransientMessage(texts.value.saveFailedWithError(errorText(error)));
}
