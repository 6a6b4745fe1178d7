import { type ReadonlySignal, signal } from '@preact/signals';
import type { BackupStore } from '#features/cards/backup';
import { CardsChangeNotifier, type CardsRepository, type CardTextDefaults, type FirstCard } from '#features/cards/core';
import type { ReminderStore } from '#features/cards/reminders/store';
import { type CardsSyncRunProgress, type SyncConnection, shownTransfers } from '#features/cards/sync';
import type { WidgetFeed } from '#features/home_widgets';
import { texts } from '#l10n';
import {
  callRemote,
  errorText,
  type FileStore,
  noteFullDevice,
  type Remote,
  StoredPreferences,
  serveCalls,
  WebLifecycle,
} from '#platform';
import { showTransientMessage } from '#ui_kit';
import { keepFiles } from './keepFiles';
import { nextStoreWorker } from './nextStoreWorker';
import { openFiles } from './openFiles';
import type { StoreSync } from './StoreSync';
import type { OpenedStore, StoreNotice, StoreServices } from './serveStore';

const patienceMillis = 3000;

/** The user's data as the page sees it. */
export interface Store {
  readonly cards: CardsRepository;
  readonly changes: CardsChangeNotifier;
  readonly preferences: StoredPreferences;
  readonly reminders: Remote<ReminderStore>;
  readonly files: FileStore;
  readonly sync: SyncConnection;
  readonly backup: Remote<BackupStore>;
  readonly widgets: Remote<WidgetFeed>;
  /** Notes, entries and templates that were left out so far because they cannot be read. */
  readonly unreadableCount: ReadonlySignal<number>;
  /** The top of the overview as the user left it. */
  readonly firstCards: readonly FirstCard[];
  /** Finishes all earlier calls first; later ones fail. */
  close(): Promise<void>;
}

/** Starts the worker that holds the database; only the tab that owns the store may. */
export async function openStore(textDefaults: ReadonlySignal<CardTextDefaults>): Promise<Store> {
  const { worker, opened } = nextStoreWorker();
  try {
    const store = await opened;
    return connect(worker, store, await openFiles(explainError, store.fileSizes), textDefaults);
  } catch (error) {
    worker.terminate();
    throw error;
  }
}

function connect(
  worker: Worker,
  { preferences: entries, firstCards }: OpenedStore,
  files: FileStore,
  textDefaults: ReadonlySignal<CardTextDefaults>,
): Store {
  const connection = new AbortController();
  const changes = new CardsChangeNotifier();
  const progress = signal<CardsSyncRunProgress>({ stage: 'idle', completed: null, total: null, waiting: 0 });
  const unreadableCount = signal(0);
  const services = callRemote<StoreServices, StoreNotice>(worker, {
    signal: connection.signal,
    explainError,
    onNotice: (notice) => {
      if ('cards' in notice) changes.notify(notice.cards);
      else if ('syncProgress' in notice) progress.value = notice.syncProgress;
      else if ('unreadableCount' in notice) unreadableCount.value = notice.unreadableCount;
      else if ('syncTransfers' in notice) shownTransfers.value = notice.syncTransfers;
      else preferences.applyStoredChanges(notice.preferences);
    },
  });
  const preferences = new StoredPreferences(entries, (entries) =>
    services.preferences.change(entries).catch(showNotStored),
  );
  const stopFollowing = textDefaults.subscribe(
    (defaults) => void services.cards.setTextDefaults(defaults).catch(() => {}),
  );
  const stopLooking = keepFiles(services.database, files, changes);
  const stopSync = beginSync(services.sync, files);
  const end = (reason: Error) => {
    stopFollowing();
    stopSync();
    stopLooking();
    connection.abort(reason);
    worker.terminate();
  };
  const close = async () => {
    const timer = setTimeout(() => end(new Error('The store did not close in time')), patienceMillis);
    await services.database.close().finally(() => {
      clearTimeout(timer);
      end(new Error('The app runs in another tab now'));
    });
  };
  const { cards, reminders, backup, widgets, sync: service } = services;
  const sync = { service, progress, transfers: shownTransfers };
  return { cards, reminders, changes, preferences, files, sync, backup, widgets, unreadableCount, firstCards, close };
}

/** Gives the function that ends the page's part of it. */
function beginSync(sync: Remote<StoreSync>, files: FileStore): () => void {
  const { port1, port2 } = new MessageChannel();
  serveCalls(port1, { files });
  void sync.start(port2).catch(() => {}); // The store is about to close.
  if ('corvelinShell' in globalThis) {
    void import('./serveNativeShell').then(({ serveNativeShell }) => serveNativeShell(sync));
  }
  const stopFollowing = new WebLifecycle().isInForeground.subscribe(
    (isInForeground) => void sync.setForeground(isInForeground).catch(() => {}),
  );
  const noteLine = () => void sync.noteLine().catch(() => {});
  addEventListener('online', noteLine);
  return () => {
    removeEventListener('online', noteLine);
    stopFollowing();
    port1.close();
  };
}

/** What keeps the device from storing is said in the user's own language. */
function explainError<E>(error: E): E | Error {
  const { name } = Object(error) as { readonly name?: unknown };
  // Where Chromium has no room for the name of a new file, it speaks of its state.
  if (name === 'StorageError' || name === 'InvalidStateError') return new Error(texts.value.deviceStoresNothing);
  if (name !== 'StorageFullError' && name !== 'QuotaExceededError') return error;
  void noteFullDevice();
  return new Error(texts.value.deviceFull);
}

function showNotStored(error: unknown): void {
  showTransientMessage(texts.value.saveFailedWithError(errorText(error)));
}
