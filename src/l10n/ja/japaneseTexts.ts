import { appearanceTexts } from './appearanceTexts';
import { appLockTexts } from './appLockTexts';
import { attachmentTexts } from './attachmentTexts';
import { chatTexts } from './chatTexts';
import { commonTexts } from './commonTexts';
import { iconTexts } from './iconTexts';
import { noteTexts } from './noteTexts';
import { reminderTexts } from './reminderTexts';
import { settingsTexts } from './settingsTexts';

export const japaneseTexts = {
  ...appLockTexts,
  ...appearanceTexts,
  ...attachmentTexts,
  ...chatTexts,
  ...commonTexts,
  ...iconTexts,
  ...noteTexts,
  ...reminderTexts,
  ...settingsTexts,
};
