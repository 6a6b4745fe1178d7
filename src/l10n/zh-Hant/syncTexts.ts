import type { Texts } from '#l10n';

export const syncTexts: Partial<Texts> = {
  syncNotEnabled: '同步未開啟',
  webdavUrl: 'WebDAV 地址',
  syncBoth: '同步兩者',
  connectionTest: '連接測試',
};
