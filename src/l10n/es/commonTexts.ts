import type { Texts } from '#l10n';

export const commonTexts: Partial<Texts> = {
  relativeTimeMinutesAgo: (minutes) => `hace ${minutes} min`,
  relativeTimeHoursAgo: (hours) => `hace ${hours} h`,
  relativeTimeDaysAgo: (days) => `hace ${days} d`,
};
