import { attachmentTexts } from './attachmentTexts';
import { commonTexts } from './commonTexts';
import { iconTexts } from './iconTexts';
import { noteTexts } from './noteTexts';
import { reminderTexts } from './reminderTexts';
import { settingsTexts } from './settingsTexts';

export const indonesianTexts = {
  ...attachmentTexts,
  ...commonTexts,
  ...iconTexts,
  ...noteTexts,
  ...reminderTexts,
  ...settingsTexts,
};
