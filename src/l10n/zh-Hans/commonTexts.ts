import type { Texts } from '#l10n';

export const commonTexts: Partial<Texts> = {
  appTitle: 'Corvelin科维',
  relativeTimeMinutesAgo: (minutes) => `${minutes} 分钟前`,
  relativeTimeHoursAgo: (hours) => `${hours} 小时前`,
  relativeTimeDaysAgo: (days) => `${days} 天前`,
  sourceFromApp: '来自 Corvelin 科维',
  viewAction: '去看看',
};
