import type { Texts } from '#l10n';

export const syncTexts: Partial<Texts> = {
  syncNotEnabled: '同步未开启',
  webdavUrl: 'WebDAV 地址',
  syncBoth: '推送并拉取',
  connectionTest: '连接测试',
  syncMethod: '同步方式',
  syncSettings: '同步配置',
};
