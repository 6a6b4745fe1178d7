import type { Texts } from '#l10n';

export const appLockTexts: Partial<Texts> = {
  tooManyAttemptsTryAgainInMinutes: (minutes) => `Muitas tentativas. Tente novamente em ${minutes} min`,
  incorrectPasscode: 'Senha incorreta',
};
