import type { Texts } from '#l10n';

export const syncTexts: Partial<Texts> = {
  webdavUrl: 'URL WebDAV',
  iCloudSignInRequired: 'Faça login no iCloud neste dispositivo para usar a sincronização do iCloud.',
  clearICloudRecordsTitle: 'Limpar registros de sincronização iCloud?',
};
