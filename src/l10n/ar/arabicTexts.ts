import { attachmentTexts } from './attachmentTexts';
import { chatTexts } from './chatTexts';
import { noteTexts } from './noteTexts';
import { settingsTexts } from './settingsTexts';

export const arabicTexts = {
  ...attachmentTexts,
  ...chatTexts,
  ...noteTexts,
  ...settingsTexts,
};
