import { attachmentTexts } from './attachmentTexts';
import { commonTexts } from './commonTexts';
import { iconTexts } from './iconTexts';
import { settingsTexts } from './settingsTexts';

export const hindiTexts = {
  ...attachmentTexts,
  ...commonTexts,
  ...iconTexts,
  ...settingsTexts,
};
