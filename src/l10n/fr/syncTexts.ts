import type { Texts } from '#l10n';

export const syncTexts: Partial<Texts> = {
  syncFailedWithError: (error) => `Échec de la synchronisation : ${error}`,
  webdavUrl: 'URL WebDAV',
};
