import { appearanceTexts } from './appearanceTexts';
import { appLockTexts } from './appLockTexts';
import { attachmentTexts } from './attachmentTexts';
import { commonTexts } from './commonTexts';
import { iconTexts } from './iconTexts';
import { reminderTexts } from './reminderTexts';
import { settingsTexts } from './settingsTexts';
import { syncTexts } from './syncTexts';

export const spanishTexts = {
  ...appLockTexts,
  ...appearanceTexts,
  ...attachmentTexts,
  ...commonTexts,
  ...iconTexts,
  ...reminderTexts,
  ...settingsTexts,
  ...syncTexts,
};
