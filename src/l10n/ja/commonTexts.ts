import type { Texts } from '#l10n';

export const commonTexts: Partial<Texts> = {
  relativeTimeMinutesAgo: (minutes) => `${minutes}分前`,
};
