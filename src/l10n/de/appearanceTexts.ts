import type { Texts } from '#l10n';

export const appearanceTexts: Partial<Texts> = {
  switchedToFont: (font) => `Zu ${font} gewechselt`,
  liquidGlass: 'Liquid Glass',
};
