import { appLockTexts } from './appLockTexts';
import { backupTexts } from './backupTexts';
import { iconTexts } from './iconTexts';
import { settingsTexts } from './settingsTexts';

/** What belongs to parts of the app that load when they are first used. */
export const englishLaterTexts = {
  ...appLockTexts,
  ...backupTexts,
  ...iconTexts,
  ...settingsTexts,
};
