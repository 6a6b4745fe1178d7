import type { Texts } from '#l10n';

export const appearanceTexts: Partial<Texts> = {
  glassClear: 'Transparent',
};
