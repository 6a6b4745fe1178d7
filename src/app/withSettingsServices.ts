import { BackupController, CardsBackupService } from '#features/cards/backup';
import { AppUpdateChecker } from '#features/settings';
import { WebDeviceInfo, WebExportFolder, WebUrlLauncher, WebWidgetStore } from '#platform';
import { linkPreviews } from './linkPreviews';
import { madeOnce } from './madeOnce';
import { restartRestored } from './restartRestored';
import type { ServiceLocator } from './ServiceLocator';
import { waysOut } from './waysOut';
import { withReminders } from './withReminders';

/** What the settings need beyond the first screen. The same objects serve what the app does by itself. */
export const withSettingsServices = madeOnce((services: ServiceLocator) => {
  const backups = new BackupController({
    ...services,
    engine: new CardsBackupService(services, () => linkPreviews.forgetAll()),
    exportFolder: new WebExportFolder(),
    openRoot: () => navigator.storage.getDirectory(),
  });
  return {
    ...withReminders(services),
    ...waysOut(services.navigator),
    backups,
    updates: new AppUpdateChecker(services.http, services.preferences),
    deviceInfo: new WebDeviceInfo(),
    urlLauncher: new WebUrlLauncher(),
    widgetStore: new WebWidgetStore(),
    restart: restartRestored,
  };
});
