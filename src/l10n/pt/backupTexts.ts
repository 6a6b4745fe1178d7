import type { Texts } from '#l10n';

export const backupTexts: Partial<Texts> = {
  backupManual: 'Backup manual',
};
