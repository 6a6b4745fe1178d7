import type { Texts } from '#l10n';

export const commonTexts: Partial<Texts> = {
  relativeTimeMinutesAgo: (minutes) => `il y a ${minutes} min`,
  relativeTimeHoursAgo: (hours) => `il y a ${hours} h`,
  relativeTimeDaysAgo: (days) => `il y a ${days} j`,
  sourceFromApp: 'Depuis Corvelin',
};
