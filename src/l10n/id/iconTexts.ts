import type { Texts } from '#l10n';

export const iconTexts: Partial<Texts> = {
  iconLabelMemo: 'Memo',
  iconLabelKanban: 'Kanban',
  iconLabelMic: 'Mikrofon',
};
