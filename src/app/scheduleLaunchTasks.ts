import type { LaunchActionBridge } from '#app/launch';
import type { ServiceLocator } from './ServiceLocator';

const delayMillis = 4000;
/** What came due or was ticked on a widget while the app was closed should not wait long. */
const soonMillis = 1000;

/** Work that can wait until the first screen is in use. Gives the function that calls it off. */
export function scheduleLaunchTasks(services: ServiceLocator, launches: LaunchActionBridge): () => void {
  const ending = new AbortController();
  const others = setTimeout(async () => {
    const { startLaunchTasks } = await import('./pages');
    if (!ending.signal.aborted) startLaunchTasks(services, launches, ending.signal);
  }, delayMillis);
  const ends: (() => void)[] = [];
  const soon = setTimeout(async () => {
    const { startReminders } = await import('./withReminders');
    if (!ending.signal.aborted) ends.push(startReminders(services));
    const { startHomeWidgets } = await import('./homeWidgets');
    if (!ending.signal.aborted) ends.push(startHomeWidgets(services));
  }, soonMillis);
  return () => {
    ending.abort();
    clearTimeout(others);
    clearTimeout(soon);
    for (const end of ends) end();
  };
}
