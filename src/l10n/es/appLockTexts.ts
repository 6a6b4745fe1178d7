import type { Texts } from '#l10n';

export const appLockTexts: Partial<Texts> = {
  biometricUnlock: (method) => `Desbloqueo por ${method}`,
};
