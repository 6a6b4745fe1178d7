import { appearanceTexts } from './appearanceTexts';
import { appLockTexts } from './appLockTexts';
import { attachmentTexts } from './attachmentTexts';
import { commonTexts } from './commonTexts';
import { iconTexts } from './iconTexts';
import { noteTexts } from './noteTexts';
import { reminderTexts } from './reminderTexts';
import { settingsTexts } from './settingsTexts';
import { todoTexts } from './todoTexts';

export const germanTexts = {
  ...appLockTexts,
  ...appearanceTexts,
  ...attachmentTexts,
  ...commonTexts,
  ...iconTexts,
  ...noteTexts,
  ...reminderTexts,
  ...settingsTexts,
  ...todoTexts,
};
