import type { Texts } from '#l10n';

export const syncTexts: Partial<Texts> = {
  webdavUrl: 'URL WebDAV',
};
