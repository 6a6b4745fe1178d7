import type { Texts } from '#l10n';

export const attachmentTexts: Partial<Texts> = {
  saveToFiles: '保存到文件',
  downloadSuccessful: '下载成功',
  attemptsCount: (count) => `已尝试 ${count} 次`,
  cameraUnavailable: '相机不可用，请检查权限或设备状态',
  cameraMakingSticker: '正在剪成贴纸',
  mapAppAmap: '高德地图',
  mapAppBaidu: '百度地图',
  mapAppTencent: '腾讯地图',
  mapAppGoogle: '谷歌地图',
  attachmentsCount: (count) => `${count} 个附件`,
};
