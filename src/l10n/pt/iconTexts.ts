import type { Texts } from '#l10n';

export const iconTexts: Partial<Texts> = {
  shoppingBag: 'Saco de compras',
  iconLabelKanban: 'Kanban',
  iconLabelTips: 'Pontas',
  iconLabelCall: 'Chamada',
  iconLabelVideocam: 'Câmara de vídeo',
  iconLabelHeadphones: 'Auscultadores',
  iconCamera: 'Câmara',
  emojiInputHint: 'Introduza ou cole um emoji',
  iconNamePieChart: 'Gráfico circular',
  iconNameBug: 'Erro',
  iconNameBadge: 'Distintivo',
  iconNameMedication: 'Medicamento',
  iconNameFitness: 'Ginásio',
  iconNameSavings: 'Poupanças',
};
