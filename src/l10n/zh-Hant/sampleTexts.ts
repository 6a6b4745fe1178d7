import type { Texts } from '#l10n';

export const sampleTexts: Partial<Texts> = {
  sampleGroupTips: '技巧',
};
