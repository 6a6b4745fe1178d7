import { BackupController, CardsBackupService } from '#features/cards/backup';
import { AppUpdateChecker } from '#features/settings';
import { RelayHttpTransport, WebDeviceInfo, WebExportFolder, WebUrlLauncher, WebWidgetStore } from '#platform';
import { linkPreviews } from './linkPreviews';
import { restartRestored } from './restartRestored';
import type { ServiceLocator } from './ServiceLocator';
import { waysOut } from './waysOut';

const known = new WeakMap<ServiceLocator, ReturnType<typeof createSettingsServices>>();

/** What the settings need beyond the first screen. The same objects serve what the app does by itself. */
export function withSettingsServices(services: ServiceLocator) {
  const all = known.get(services) ?? createSettingsServices(services);
  known.set(services, all);
  return all;
}

function createSettingsServices(services: ServiceLocator) {
  const backups = new BackupController({
    ...services,
    engine: new CardsBackupService(services, () => linkPreviews.forgetAll()),
    exportFolder: new WebExportFolder(),
    openRoot: () => navigator.storage.getDirectory(),
  });
  return {
    ...services,
    ...waysOut(services.navigator),
    backups,
    updates: new AppUpdateChecker(new RelayHttpTransport(), services.preferences),
    deviceInfo: new WebDeviceInfo(),
    urlLauncher: new WebUrlLauncher(),
    widgetStore: new WebWidgetStore(),
    restart: restartRestored,
  };
}
