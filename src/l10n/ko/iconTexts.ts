import type { Texts } from '#l10n';

export const iconTexts: Partial<Texts> = {
  iconLabelFolder: '접는 사람',
  iconLabelForum: '법정',
  iconLabelGroups: '여러 떼',
  iconLabelLabel: '상표',
};
