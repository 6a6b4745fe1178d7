import type { Texts } from '#l10n';

export const appearanceTexts: Partial<Texts> = {
  switchedToFont: (font) => `${font}に切り替えました`,
};
