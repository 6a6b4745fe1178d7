import type { Texts } from '#l10n';

export const commonTexts: Partial<Texts> = {
  relativeTimeMinutesAgo: (minutes) => `há ${minutes} min`,
  relativeTimeHoursAgo: (hours) => `há ${hours} h`,
  relativeTimeDaysAgo: (days) => `há ${days} d`,
  sourceFromApp: 'De Corvelin',
  commonSearch: 'Pesquisar',
  settingsTerms: 'Termos',
  commonShare: 'Partilhar',
  commonDelete: 'Excluir',
};
