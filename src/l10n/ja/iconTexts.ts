import type { Texts } from '#l10n';

export const iconTexts: Partial<Texts> = {
  iconLabelQuestionAnswer: '質問 回答',
  iconStar: '星',
};
