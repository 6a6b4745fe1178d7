import type { Texts } from '#l10n';

export const chatTexts: Partial<Texts> = {
  yesterdayWithTime: (time) => `昨日${time}`,
};
