import type { Texts } from '#l10n';

export const commonTexts: Partial<Texts> = {
  appTitle: 'Corvelin科维',
  sourceFromApp: '來自 Corvelin 科維',
  viewAction: '去看看',
};
