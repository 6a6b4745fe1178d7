import type { OpenedStore, StoreOpening } from './serveStore';

interface StartedStoreWorker {
  readonly worker: Worker;
  /** Its first message, or the error that kept it from sending one. */
  readonly firstEvent: Promise<MessageEvent<StoreOpening> | ErrorEvent>;
}

declare global {
  /** Started by `firstFrame.js` in the built app. */
  var earlyStoreWorker: StartedStoreWorker | undefined;
}

/**
 * The worker for the next opening of the store. The first one opens it while the page is still loading the app; when
 * another tab owns the store, `endEarlyStoreWorker` has to take it back.
 */
export function nextStoreWorker(): { readonly worker: Worker; readonly opened: Promise<OpenedStore> } {
  const { worker, firstEvent } = globalThis.earlyStoreWorker ?? startStoreWorker();
  globalThis.earlyStoreWorker = undefined;
  return { worker, opened: firstEvent.then(openedStoreOf) };
}

export function endEarlyStoreWorker(): void {
  globalThis.earlyStoreWorker?.worker.terminate();
  globalThis.earlyStoreWorker = undefined;
}

function startStoreWorker(): StartedStoreWorker {
  const worker = new Worker(new URL('./storeWorker.ts', import.meta.url), { type: 'module', name: 'store' });
  const firstEvent: StartedStoreWorker['firstEvent'] = new Promise((resolve) => {
    worker.onmessage = resolve;
    worker.onerror = resolve;
  });
  return { worker, firstEvent };
}

function openedStoreOf(event: MessageEvent<StoreOpening> | ErrorEvent): OpenedStore {
  if (!('data' in event)) throw new Error(event.message || 'The store could not be started');
  if ('error' in event.data) throw Object.assign(new Error(event.data.error.message), event.data.error);
  return event.data;
}
