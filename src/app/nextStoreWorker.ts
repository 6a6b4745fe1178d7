let next: Worker | null = startWorker();

/** The worker for the next opening of the store. The first one starts with the page, before the app's own code runs. */
export function nextStoreWorker(): Worker {
  const worker = next ?? startWorker();
  next = null;
  worker.onerror = null;
  return worker;
}

function startWorker(): Worker {
  const worker = new Worker(new URL('./storeWorker.ts', import.meta.url), { type: 'module', name: 'store' });
  worker.onerror = () => {
    next = null; // Another one may start; its user hears if not.
  };
  return worker;
}
