import type { Texts } from '#l10n';

export const commonTexts: Partial<Texts> = {
  sourceFromApp: 'Corvelin से',
};
