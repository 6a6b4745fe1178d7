import type { Texts } from '#l10n';

export const appLockTexts: Partial<Texts> = {
  tooManyAttemptsTryAgainInMinutes: (minutes) => `시도 횟수가 너무 많습니다. ${minutes}분 후에 다시 시도하세요`,
};
