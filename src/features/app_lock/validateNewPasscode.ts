import { allTexts } from '#l10n/later';

/** What people choose first, and thieves try first. Runs and repeated digits are found by rule. */
const commonPasscodes = ['121212', '123123', '112233', '131313', '520520'];

/** Why a passcode cannot be used; null when it can. */
export function validateNewPasscode(passcode: string): string | null {
  if (!/^[0-9]{6}$/.test(passcode)) return allTexts.value.pleaseEnterSixDigitPasscode;
  return isWeakPasscode(passcode) ? allTexts.value.passcodeTooSimple : null;
}

function isWeakPasscode(passcode: string): boolean {
  const digits = [...passcode].map(Number);
  // All the same, up or down; 9 and 0 are neighbours.
  const isRun = [0, 1, 9].some((step) =>
    digits.every((digit, place) => place === 0 || digit === ((digits[place - 1] ?? 0) + step) % 10),
  );
  return isRun || commonPasscodes.includes(passcode);
}
