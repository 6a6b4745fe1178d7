declare global {
  /** Started by `public/firstFrame.js` in the built app; gone when that failed. */
  var earlyStoreWorker: Worker | undefined;
}

/**
 * The worker for the next opening of the store. The first one opens it while the page is still loading the app; when
 * another tab owns the store, `endEarlyStoreWorker` has to take it back.
 */
export function nextStoreWorker(): Worker {
  const worker = globalThis.earlyStoreWorker;
  globalThis.earlyStoreWorker = undefined;
  return worker ?? new Worker(new URL('./storeWorker.ts', import.meta.url), { type: 'module', name: 'store' });
}

export function endEarlyStoreWorker(): void {
  globalThis.earlyStoreWorker?.terminate();
  globalThis.earlyStoreWorker = undefined;
}
