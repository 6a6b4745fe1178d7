import { callRemote } from './callRemote';
import type { Remotes } from './Remote';

const idleMillis = 10_000;

/** Gives a function that uses a worker. It starts with the first use and ends when idle, which gives back its memory. */
export function workerWhenNeeded<Apis>(start: () => Worker) {
  let running: { readonly worker: Worker; readonly apis: Remotes<Apis> } | null = null;
  let users = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const begin = () => {
    const worker = start();
    const connection = new AbortController();
    worker.onerror = ({ message }) => {
      running = null;
      connection.abort(new Error(message || 'A worker could not go on'));
      worker.terminate();
    };
    return { worker, apis: callRemote<Apis>(worker, { signal: connection.signal }) };
  };

  return async <Result>(use: (apis: Remotes<Apis>) => Promise<Result>): Promise<Result> => {
    clearTimeout(timer);
    running ??= begin();
    users++;
    try {
      return await use(running.apis);
    } finally {
      users--;
      const end = () => {
        running?.worker.terminate();
        running = null;
      };
      if (users === 0) timer = setTimeout(end, idleMillis);
    }
  };
}
