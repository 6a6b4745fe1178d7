declare global {
  /** Started by `public/firstFrame.js` in the built app; gone when that failed. */
  var earlyStoreWorker: Worker | undefined;
}

let next: Worker | null = watched(globalThis.earlyStoreWorker ?? startWorker());

/** The worker for the next opening of the store. The first one starts with the page, before the app's own code runs. */
export function nextStoreWorker(): Worker {
  const worker = next ?? startWorker();
  next = null;
  worker.onerror = null;
  return worker;
}

function startWorker(): Worker {
  return new Worker(new URL('./storeWorker.ts', import.meta.url), { type: 'module', name: 'store' });
}

function watched(worker: Worker): Worker {
  worker.onerror = () => {
    next = null; // Another one may start; its user hears if not.
  };
  return worker;
}
