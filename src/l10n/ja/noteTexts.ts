import type { Texts } from '#l10n';

export const noteTexts: Partial<Texts> = {
  archivedCardTitle: (title) => `「${title}」をアーカイブしました`,
  movedToName: (name) => `「${name}」に移動しました`,
};
