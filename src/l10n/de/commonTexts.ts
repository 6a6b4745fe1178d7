import type { Texts } from '#l10n';

export const commonTexts: Partial<Texts> = {
  relativeTimeMinutesAgo: (minutes) => `vor ${minutes} Min.`,
  relativeTimeHoursAgo: (hours) => `vor ${hours} Std.`,
  relativeTimeDaysAgo: (days) => `vor ${days} T.`,
  sourceFromApp: 'Von Corvelin',
};
