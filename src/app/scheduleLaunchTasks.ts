import type { LaunchActionBridge } from '#app/launch';
import { removeTemporaryFolder } from '#features/cards/backup';
import { removeLooseFiles, removeUnnamedFiles } from '#features/cards/core';
import { formatTime } from '#platform';
import type { ServiceLocator } from './ServiceLocator';

const firstSeenKey = 'rate_prompt.first_seen_at';
const delayMillis = 4000;
/** What came due while the app was closed should not wait long. */
const reminderDelayMillis = 1000;
const hourMillis = 3_600_000;

/** Work that can wait until the first screen is in use. Gives the function that calls it off. */
export function scheduleLaunchTasks(services: ServiceLocator, launches: LaunchActionBridge): () => void {
  const run = () => {
    runLaunchTasks(services).catch((error) => console.warn('The trash could not be emptied.', error));
  };
  const first = setTimeout(() => {
    void removeTemporaryFolder();
    run();
  }, delayMillis);
  let stopReminders = () => {};
  const reminders = setTimeout(() => {
    services.calendar.forgetUnknownServer().catch((error) => console.warn('The calendar may be out of reach.', error));
    stopReminders = services.reminderService.start();
  }, reminderDelayMillis);
  const hourly = setInterval(run, hourMillis);
  const update = setTimeout(
    async () => (await import('./pages')).checkForUpdate(services, () => launches.end()),
    delayMillis,
  );
  return () => {
    clearTimeout(update);
    clearTimeout(first);
    clearInterval(hourly);
    clearTimeout(reminders);
    stopReminders();
  };
}

async function runLaunchTasks({ cards, files, preferences, clock }: ServiceLocator): Promise<void> {
  if (!preferences.has(firstSeenKey)) preferences.setText(firstSeenKey, formatTime(clock.now()));
  await files.reconcile(); // Before anything is removed: it finds what the last run left half done.
  await removeLooseFiles(cards, files, preferences);
  await removeUnnamedFiles(cards, files, await cards.purgeExpiredTrash());
}
