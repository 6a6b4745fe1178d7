import type { Texts } from '#l10n';

export const chatTexts: Partial<Texts> = {
  createConversationHint: '在右上角新建会话\n或点「模板」从内置模板创建便签',
  yesterdayWithTime: (time) => `昨天 ${time}`,
  showAvatars: '显示头像',
};
