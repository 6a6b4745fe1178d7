import { appLockTexts } from './appLockTexts';
import { backupTexts } from './backupTexts';
import { iconTexts } from './iconTexts';
import { sampleTexts } from './sampleTexts';
import { settingsTexts } from './settingsTexts';
import { syncTexts } from './syncTexts';

/** What belongs to parts of the app that load when they are first used. */
export const englishLaterTexts = {
  ...appLockTexts,
  ...backupTexts,
  ...iconTexts,
  ...sampleTexts,
  ...settingsTexts,
  ...syncTexts,
};
