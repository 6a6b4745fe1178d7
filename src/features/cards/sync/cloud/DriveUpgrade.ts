import { type Clock, errorText, formatTime, type Preferences, parseTime } from '#platform';
import { cloudPauseMillis } from '../remote/cloudFailure';
import type { CardsSyncSettings } from '../settings/CardsSyncSettings';
import type { CardsSyncSettingsStore } from '../settings/CardsSyncSettingsStore';
import { upgradeNoticeKey } from '../settings/upgradeNoticeKey';

const movedKey = 'cards_webdav_sync_icloud_drive_migrated_to_cloudkit_v1';
const failuresKey = 'cards_webdav_sync_icloud_drive_cloudkit_migration_failure_count_v1';
const retryAfterKey = 'cards_webdav_sync_icloud_drive_cloudkit_migration_retry_after_v1';

interface DriveServices {
  readonly preferences: Preferences;
  readonly settings: CardsSyncSettingsStore;
  readonly clock: Clock;
  /** Fails where there is nothing that could take the drive's place. */
  readonly checkSuccessor: () => Promise<void>;
  /** Gives whether other devices were there. */
  readonly takeOver: (settings: CardsSyncSettings) => Promise<boolean>;
}

/** Leaves the files in the platform's drive, once, with all that other devices published there. */
export class DriveUpgrade {
  constructor(private readonly services: DriveServices) {
    services.preferences.remove(retryAfterKey); // Each start of the app tries again.
  }

  /** False while the device has to go on with the drive. */
  async leave(settings: CardsSyncSettings): Promise<boolean> {
    const { preferences, clock, checkSuccessor, takeOver } = this.services;
    if (preferences.getBoolean(movedKey)) return true;
    const retryAfter = parseTime(preferences.getText(retryAfterKey)?.trim() ?? '');
    if (retryAfter && clock.now().micros < retryAfter.micros) return false;
    try {
      await checkSuccessor();
      if (await takeOver(settings)) preferences.setBoolean(upgradeNoticeKey, true);
      preferences.setBoolean(movedKey, true);
      for (const key of [failuresKey, retryAfterKey]) preferences.remove(key);
      return true;
    } catch (error) {
      const failures = (preferences.getInteger(failuresKey) ?? 0) + 1;
      const micros = clock.now().micros + cloudPauseMillis(errorText(error), failures) * 1000;
      preferences.setInteger(failuresKey, failures);
      preferences.setText(retryAfterKey, formatTime({ micros, isUtc: false }));
      this.services.settings.updateStatus({ lastWarning: errorText(error) });
      return false;
    }
  }
}
