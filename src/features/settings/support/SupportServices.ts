import type { DeviceInfo, Preferences, Share, UrlLauncher } from '#platform';
import type { Navigator } from '#ui_kit';

/** What it takes to hear from the users. */
export interface SupportServices {
  readonly navigator: Navigator;
  readonly preferences: Preferences;
  readonly share: Share;
  readonly urlLauncher: UrlLauncher;
  readonly deviceInfo: DeviceInfo;
}
