import { appearanceTexts } from './appearanceTexts';
import { appLockTexts } from './appLockTexts';
import { attachmentTexts } from './attachmentTexts';
import { backupTexts } from './backupTexts';
import { commonTexts } from './commonTexts';
import { iconTexts } from './iconTexts';
import { noteTexts } from './noteTexts';
import { reminderTexts } from './reminderTexts';
import { settingsTexts } from './settingsTexts';

export const koreanTexts = {
  ...appLockTexts,
  ...appearanceTexts,
  ...attachmentTexts,
  ...backupTexts,
  ...commonTexts,
  ...iconTexts,
  ...noteTexts,
  ...reminderTexts,
  ...settingsTexts,
};
