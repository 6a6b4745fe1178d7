import type { Texts } from '#l10n';

export const noteTexts: Partial<Texts> = {
  notesItemsTemplatesCount: (notes, items, templates) => `Notes ${notes} · Éléments ${items} · Modèles ${templates}`,
  dayUnitShort: 'j',
};
