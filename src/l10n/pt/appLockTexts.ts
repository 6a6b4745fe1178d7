import type { Texts } from '#l10n';

export const appLockTexts: Partial<Texts> = {
  tooManyAttemptsTryAgainInMinutes: (minutes) => `Demasiadas tentativas. Tente novamente dentro de ${minutes} min`,
  incorrectPasscode: 'Código incorreto',
};
