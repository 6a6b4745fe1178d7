import { useSignal } from '@preact/signals';
import { useState } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { hapticTapIfEnabled, type Navigator, type OpenPage } from '#ui_kit';
import type { AppLockController } from './AppLockController';
import { PasscodeEntry } from './PasscodeEntry';
import { PasscodeSheet } from './PasscodeSheet';
import { validateNewPasscode } from './validateNewPasscode';

/** True once the user has entered the passcode that holds now. It shares its failures with the lock screen. */
export async function askForCurrentPasscode(navigator: Navigator, lock: AppLockController): Promise<boolean> {
  const isKnown = await navigator.push<boolean>((page) => <VerifyPasscodeSheet lock={lock} page={page} />, 'sheet');
  return isKnown === true;
}

/** Undefined when the user gave it up. */
export function askForNewPasscode(navigator: Navigator, lock: AppLockController): Promise<string | undefined> {
  return navigator.push<string>((page) => <SetPasscodeSheet lock={lock} page={page} />, 'sheet');
}

interface VerifyPasscodeSheetProps {
  readonly lock: AppLockController;
  readonly page: OpenPage<boolean>;
}

function VerifyPasscodeSheet({ lock, page }: VerifyPasscodeSheetProps) {
  const [entry] = useState(() => {
    return new PasscodeEntry(async (passcode) => {
      if (!(await lock.verifyPasscode(passcode))) {
        return lock.failureText(allTexts.value.appLockCurrentPasscodeIncorrect);
      }
      hapticTapIfEnabled();
      page.close(true);
      return null;
    });
  });
  const { appLockEnterCurrentPasscode: title, appLockVerifyBeforeChange: hint } = allTexts.value;
  const wait = lock.lockout.secondsLeft.value;
  return <PasscodeSheet title={title} hint={hint} entry={entry} wait={wait} onClose={() => page.close()} />;
}

interface SetPasscodeSheetProps {
  readonly lock: AppLockController;
  readonly page: OpenPage<string>;
}

/** Takes the new passcode twice. */
function SetPasscodeSheet({ lock, page }: SetPasscodeSheetProps) {
  const t = allTexts.value;
  const chosen = useSignal<string | null>(null);
  const [first] = useState(() => {
    return new PasscodeEntry((passcode) => {
      const problem = validateNewPasscode(passcode);
      if (problem) return problem;
      hapticTapIfEnabled();
      chosen.value = passcode;
      return null;
    });
  });
  const [second] = useState(() => {
    return new PasscodeEntry((passcode) => {
      if (passcode !== chosen.value) return allTexts.value.appLockPasscodeMismatch;
      hapticTapIfEnabled();
      page.close(passcode);
      return null;
    });
  });
  const onClose = () => page.close();
  if (chosen.value !== null) {
    return (
      <PasscodeSheet title={t.appLockConfirmPasscode} hint={t.appLockEnterAgain} entry={second} onClose={onClose} />
    );
  }
  const title = lock.hasPasscode ? t.appLockSetNewPasscode : t.appLockSetPasscode;
  return <PasscodeSheet title={title} hint={t.appLockPasscodeNotRecoverable} entry={first} onClose={onClose} />;
}
