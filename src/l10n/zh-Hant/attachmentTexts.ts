import type { Texts } from '#l10n';

export const attachmentTexts: Partial<Texts> = {
  saveToFiles: '儲存到檔案',
  downloadSuccessful: '下載成功',
  cameraMakingSticker: '正在剪成貼紙',
  mapAppAmap: '高德地圖',
  mapAppBaidu: '百度地圖',
  mapAppTencent: '騰訊地圖',
  mapAppGoogle: 'Google 地圖',
  attachmentsCount: (count) => `${count} 個附件`,
};
