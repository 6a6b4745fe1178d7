import type { Texts } from '#l10n';

export const syncTexts: Partial<Texts> = {
  webdavUrl: 'URL WebDAV',
  iCloudSignInRequired: 'Inicie sessão no iCloud neste dispositivo para utilizar a sincronização iCloud.',
  clearICloudRecordsTitle: 'Limpar registos de sincronização iCloud?',
};
