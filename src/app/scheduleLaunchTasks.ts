import type { LaunchActionBridge } from '#app/launch';
import type { ServiceLocator } from './ServiceLocator';

const delayMillis = 4000;
/** What came due or was ticked on a widget while the app was closed should not wait long. */
const soonMillis = 1000;
/** The host may be out of reach when the code is to come, and reminders have to ring all the same. */
const retryMillis = 30_000;

/** Work that can wait until the first screen is in use. Gives the function that calls it off. */
export function scheduleLaunchTasks(services: ServiceLocator, launches: LaunchActionBridge): () => void {
  const ending = new AbortController();
  const { signal } = ending;
  const endWith = (end: () => void) => signal.addEventListener('abort', end);
  const start = <Code>(millis: number, fetchCode: () => Promise<Code>, begin: (code: Code) => void) => {
    const timer = setTimeout(async () => {
      const code = await fetchCode().catch(() => null);
      if (signal.aborted) return;
      if (code) begin(code);
      else start(retryMillis, fetchCode, begin);
    }, millis);
    endWith(() => clearTimeout(timer));
  };
  start(
    soonMillis,
    () => import('./withReminders'),
    ({ startReminders }) => endWith(startReminders(services)),
  );
  start(
    soonMillis,
    () => import('./homeWidgets'),
    ({ startHomeWidgets }) => endWith(startHomeWidgets(services)),
  );
  start(
    delayMillis,
    () => import('./pages'),
    ({ startLaunchTasks }) => startLaunchTasks(services, launches, signal),
  );
  return () => ending.abort();
}
