import { allTexts } from '#l10n/later';
import type { Preferences } from '#platform';
import { type Navigator, prepareOnce } from '#ui_kit';
import type { AppLockGate } from './AppLockGate';
import { isAppLockOn, isBiometricUnlockOn } from './isAppLockOn';

interface AppLockSettingsServices {
  readonly appLock: AppLockGate;
  readonly navigator: Navigator;
}

export async function openAppLockSettings({ appLock, navigator }: AppLockSettingsServices): Promise<void> {
  const prepared = await prepareOnce(() => Promise.all([import('./AppLockSettingsPage'), appLock.loadController()]));
  if (!prepared) return;
  const [{ AppLockSettingsPage }, lock] = prepared;
  await navigator.push(() => <AppLockSettingsPage lock={lock} navigator={navigator} />);
}

/** How the lock is set, in a few words. */
export function appLockSummary(preferences: Preferences): string {
  const t = allTexts.value;
  if (!isAppLockOn(preferences)) return t.off;
  return isBiometricUnlockOn(preferences) ? t.settingsAppLockOnWith(t.biometricsLabel) : t.settingsAppLockOnPasscode;
}
