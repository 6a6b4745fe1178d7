import type { Texts } from '#l10n';

export const appLockTexts: Partial<Texts> = {
  passcodeDigitsEntered: (entered, total) => `${entered} / ${total} 桁入力済み`,
};
