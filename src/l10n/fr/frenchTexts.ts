import { appearanceTexts } from './appearanceTexts';
import { attachmentTexts } from './attachmentTexts';
import { backupTexts } from './backupTexts';
import { commonTexts } from './commonTexts';
import { iconTexts } from './iconTexts';
import { noteTexts } from './noteTexts';
import { reminderTexts } from './reminderTexts';
import { settingsTexts } from './settingsTexts';
import { syncTexts } from './syncTexts';

export const frenchTexts = {
  ...appearanceTexts,
  ...attachmentTexts,
  ...backupTexts,
  ...commonTexts,
  ...iconTexts,
  ...noteTexts,
  ...reminderTexts,
  ...settingsTexts,
  ...syncTexts,
};
