import type { Texts } from '#l10n';

export const backupTexts: Partial<Texts> = {
  everyHoursShort: (hours) => `${hours}시간마다`,
};
