import type { Texts } from '#l10n';

export const appLockTexts: Partial<Texts> = {
  privacyAndSecurity: '隐私与安全',
  appLockPasscodeSaved: '6 位数字密码已保存',
  appLockProtectNotes: '保护本机笔记',
  appLockMethodFirst: (method) => `${method}优先，数字密码可兜底`,
  appLockGraceImmediately: '立刻锁定',
};
