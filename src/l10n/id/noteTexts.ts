import type { Texts } from '#l10n';

export const noteTexts: Partial<Texts> = {
  dayUnitShort: 'h',
};
