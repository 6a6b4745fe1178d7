import type { Texts } from '#l10n';

export const chatTexts: Partial<Texts> = {
  yesterdayWithTime: (time) => `昨天${time}`,
  showAvatars: '顯示頭像',
};
