import type { Texts } from '#l10n';

export const appLockTexts: Partial<Texts> = {
  tooManyAttemptsTryAgainInMinutes: (minutes) => `Zu viele Versuche. Versuchen Sie es in ${minutes}min erneut`,
};
