import type { UrlLauncher } from '#platform';
import type { Navigator } from '#ui_kit';
import type { AppUpdateChecker } from './AppUpdateChecker';

export interface UpdateServices {
  readonly updates: AppUpdateChecker;
  readonly navigator: Navigator;
  readonly urlLauncher: UrlLauncher;
}
