import { brazilianPortugueseTexts } from '#l10n/pt-BR';
import { appearanceTexts } from './appearanceTexts';
import { appLockTexts } from './appLockTexts';
import { attachmentTexts } from './attachmentTexts';
import { backupTexts } from './backupTexts';
import { chatTexts } from './chatTexts';
import { commonTexts } from './commonTexts';
import { iconTexts } from './iconTexts';
import { noteTexts } from './noteTexts';
import { reminderTexts } from './reminderTexts';
import { sampleTexts } from './sampleTexts';
import { settingsTexts } from './settingsTexts';
import { syncTexts } from './syncTexts';
import { todoTexts } from './todoTexts';

export const portugueseTexts = {
  ...brazilianPortugueseTexts,
  ...appLockTexts,
  ...appearanceTexts,
  ...attachmentTexts,
  ...backupTexts,
  ...chatTexts,
  ...commonTexts,
  ...iconTexts,
  ...noteTexts,
  ...reminderTexts,
  ...sampleTexts,
  ...settingsTexts,
  ...syncTexts,
  ...todoTexts,
};
