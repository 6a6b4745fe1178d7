import type { Texts } from '#l10n';

export const appearanceTexts: Partial<Texts> = {
  switchedToFont: (font) => `${font}(으)로 전환됨`,
};
