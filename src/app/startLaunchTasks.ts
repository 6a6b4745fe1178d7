import type { LaunchActionBridge } from '#app/launch';
import { sendLeftRecordings, type UnsentVoice } from '#features/cards/attachments';
import { removeLeftovers, runDueBackups } from '#features/cards/backup';
import { removeUnnamedFiles } from '#features/cards/core';
import { untilOthersWereHeard } from '#features/cards/sync';
import { presentUpdateDecision } from '#features/settings';
import { formatTime, hourMillis, WebKeptRecordings, WebLifecycle } from '#platform';
import { untilWritingEnds } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';
import { showSyncUpgradeNotice } from './showSyncUpgradeNotice';
import { tellReminderSilence } from './tellReminderSilence';
import { tellUnreadable } from './tellUnreadable';
import { withSettingsServices } from './withSettingsServices';

const firstSeenKey = 'rate_prompt.first_seen_at';

/** Tidies up, backs up what is due and asks for a new version, as long as this tab holds the store. */
export function startLaunchTasks(services: ServiceLocator, launches: LaunchActionBridge, signal: AbortSignal): void {
  const run = (task: () => Promise<unknown>) => {
    task().catch((error) => console.warn('Something that the app does by itself has to wait.', error));
  };
  const tidied = tidyUp(services).finally(() => removeLeftovers(services));
  const othersWereHeard = untilOthersWereHeard(services.sync, services.clock, signal);
  const emptyTrash = async (tidying: Promise<void>) => {
    await Promise.all([tidying, othersWereHeard]);
    await emptyExpiredTrash(services);
  };
  const backUp = async () => {
    await tidied.catch(() => {}); // The next start tries again.
    await runDueBackups(withSettingsServices(services));
  };
  run(() => emptyTrash(tidied));
  run(() => sendLeftRecordings(services, new WebKeptRecordings<UnsentVoice>()));
  run(() => checkForUpdate(services, launches));
  run(() => tellReminderSilence(services, signal));
  run(() => tellUnreadable(services, signal));
  const stopBackups = new WebLifecycle().isInForeground.subscribe((isInForeground) => {
    if (isInForeground) run(backUp);
  });
  const hourly = setInterval(() => {
    run(() => emptyTrash(tidyUp(services)));
    run(backUp);
  }, hourMillis);
  signal.addEventListener('abort', () => {
    stopBackups();
    clearInterval(hourly);
  });
}

async function tidyUp({ files, preferences, clock }: ServiceLocator): Promise<void> {
  if (!preferences.has(firstSeenKey)) preferences.setText(firstSeenKey, formatTime(clock.now()));
  await files.reconcile(); // Before anything is removed: it finds what the last run left half done.
}

async function emptyExpiredTrash({ cards, files }: ServiceLocator): Promise<void> {
  await removeUnnamedFiles(cards, files, await cards.purgeExpiredTrash());
}

/** A version that may not be used any longer takes no more launches either. */
async function checkForUpdate(services: ServiceLocator, launches: LaunchActionBridge): Promise<void> {
  const all = withSettingsServices(services);
  const decision = await all.updates.checkAtLaunch();
  if (decision?.action === 'force') launches.end();
  await services.appLock.pass(); // Nothing is shown before the lock is open.
  if (decision?.action === 'recommend') await untilWritingEnds();
  if (decision) await presentUpdateDecision(all, decision);
  if (decision?.action !== 'force') await showSyncUpgradeNotice(services);
}
