import type { LaunchActionBridge } from '#app/launch';
import type { ServiceLocator } from './ServiceLocator';

const delayMillis = 4000;
/** What came due while the app was closed should not wait long. */
const reminderDelayMillis = 1000;

/** Work that can wait until the first screen is in use. Gives the function that calls it off. */
export function scheduleLaunchTasks(services: ServiceLocator, launches: LaunchActionBridge): () => void {
  const ending = new AbortController();
  const others = setTimeout(async () => {
    const { startLaunchTasks } = await import('./pages');
    if (!ending.signal.aborted) startLaunchTasks(services, launches, ending.signal);
  }, delayMillis);
  let stopReminders = () => {};
  const reminders = setTimeout(() => {
    services.calendar.forgetUnknownServer().catch((error) => console.warn('The calendar may be out of reach.', error));
    stopReminders = services.reminderService.start();
  }, reminderDelayMillis);
  return () => {
    ending.abort();
    clearTimeout(others);
    clearTimeout(reminders);
    stopReminders();
  };
}
