import type { Texts } from '#l10n';

export const appLockTexts: Partial<Texts> = {
  privacyAndSecurity: '隱私與安全',
  appLockGraceImmediately: '立刻鎖定',
};
