import { removeUnnamedFiles } from '#features/cards/core';
import type { ServiceLocator } from './ServiceLocator';

const delayMillis = 4000;
/** What came due while the app was closed should not wait long. */
const reminderDelayMillis = 1000;
const hourMillis = 3_600_000;

/** Work that can wait until the first screen is in use. Gives the function that calls it off. */
export function scheduleLaunchTasks(services: ServiceLocator): () => void {
  const run = () => {
    runLaunchTasks(services).catch((error) => console.warn('The trash could not be emptied.', error));
  };
  const first = setTimeout(run, delayMillis);
  let stopReminders = () => {};
  const reminders = setTimeout(() => {
    services.calendar.forgetUnknownServer().catch((error) => console.warn('The calendar may be out of reach.', error));
    stopReminders = services.reminderService.start();
  }, reminderDelayMillis);
  const hourly = setInterval(run, hourMillis);
  return () => {
    clearTimeout(first);
    clearInterval(hourly);
    clearTimeout(reminders);
    stopReminders();
  };
}

async function runLaunchTasks({ cards, files }: ServiceLocator): Promise<void> {
  await files.reconcile(); // Before anything is removed: it finds what the last run left half done.
  await removeUnnamedFiles(cards, files, await cards.purgeExpiredTrash());
}
