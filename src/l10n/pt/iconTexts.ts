import type { Texts } from '#l10n';

export const iconTexts: Partial<Texts> = {
  iconLabelKanban: 'Kanban',
  iconLabelTips: 'Pontas',
};
