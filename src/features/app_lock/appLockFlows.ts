import { allTexts } from '#l10n/later';
import { type Navigator, showTransientMessage } from '#ui_kit';
import type { AppLockController } from './AppLockController';
import { askForCurrentPasscode, askForNewPasscode } from './askForPasscode';

/** True once a new passcode is stored. Whoever changes one has to know it. */
export async function runSetPasscodeFlow(navigator: Navigator, lock: AppLockController): Promise<boolean> {
  const isChange = lock.hasPasscode;
  if (isChange && !(await askForCurrentPasscode(navigator, lock, allTexts.value.appLockVerifyBeforeChange)))
    return false;
  const passcode = await askForNewPasscode(navigator, lock);
  if (!passcode) return false;
  await lock.setPasscode(passcode);
  showTransientMessage(isChange ? allTexts.value.passcodeChanged : allTexts.value.appLockPasscodeSaved);
  return true;
}

export async function runEnableToggle(navigator: Navigator, lock: AppLockController, isOn: boolean): Promise<void> {
  // A passcode from long ago may be forgotten, and with it all notes would be lost.
  const isPasscodeKnown = () =>
    lock.hasPasscode
      ? askForCurrentPasscode(navigator, lock, allTexts.value.enterYourSixDigitPasscode)
      : runSetPasscodeFlow(navigator, lock);
  if (!isOn || (await isPasscodeKnown())) lock.setEnabled(isOn);
}

export async function runBiometricToggle(lock: AppLockController, isOn: boolean): Promise<void> {
  const t = allTexts.value;
  if (!isOn) return lock.disableBiometrics();
  await lock.refreshBiometrics();
  if (!lock.hasBiometrics.value) showTransientMessage(t.noBiometricsAvailable);
  else if (!(await lock.enableBiometrics())) showTransientMessage(t.biometricVerificationFailed(t.biometricsLabel));
}
