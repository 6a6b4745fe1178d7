import { appearanceTexts } from './appearanceTexts';
import { attachmentTexts } from './attachmentTexts';
import { chatTexts } from './chatTexts';
import { commonTexts } from './commonTexts';
import { noteTexts } from './noteTexts';
import { reminderTexts } from './reminderTexts';
import { syncStatusTexts } from './syncStatusTexts';
import { templateTexts } from './templateTexts';
import { todoTexts } from './todoTexts';

/** What the first screen needs, and what stands near it. */
export const englishFirstTexts = {
  ...appearanceTexts,
  ...attachmentTexts,
  ...chatTexts,
  ...commonTexts,
  ...noteTexts,
  ...reminderTexts,
  ...syncStatusTexts,
  ...templateTexts,
  ...todoTexts,
};
