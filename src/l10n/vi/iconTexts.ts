import type { Texts } from '#l10n';

export const iconTexts: Partial<Texts> = {
  iconLabelRule: 'quy tắc',
  iconLabelLightbulb: 'bóng đèn',
  iconLabelSparkles: 'lấp lánh',
  iconLabelScience: 'khoa học',
  iconLabelForum: 'diễn đàn',
  iconLabelVideocam: 'máy quay phim',
  iconLabelPerson: 'người',
};
