import { appearanceTexts } from './appearanceTexts';
import { appLockTexts } from './appLockTexts';
import { attachmentTexts } from './attachmentTexts';
import { backupTexts } from './backupTexts';
import { chatTexts } from './chatTexts';
import { iconTexts } from './iconTexts';
import { reminderTexts } from './reminderTexts';
import { sampleTexts } from './sampleTexts';
import { settingsTexts } from './settingsTexts';
import { syncTexts } from './syncTexts';

/** What belongs to parts of the app that load when they are first used. */
export const englishLaterTexts = {
  ...attachmentTexts,
  ...reminderTexts,
  ...appLockTexts,
  ...appearanceTexts,
  ...backupTexts,
  ...chatTexts,
  ...iconTexts,
  ...sampleTexts,
  ...settingsTexts,
  ...syncTexts,
};
