import type { Preferences } from '#platform';

export const enabledKey = 'app_lock_enabled_v1';
export const hashKey = 'app_lock_passcode_hash_v1';
export const saltKey = 'app_lock_passcode_salt_v1';
export const biometricEnabledKey = 'app_lock_biometric_enabled_v1';
/** Under which this device knows the app. */
export const biometricNameKey = 'app_lock_biometric_name_v1';

/** Without a passcode nothing could open it again, so then it is off. */
export function isAppLockOn(preferences: Preferences): boolean {
  return preferences.getBoolean(enabledKey) === true && preferences.has(hashKey) && preferences.has(saltKey);
}

export function isBiometricUnlockOn(preferences: Preferences): boolean {
  return preferences.getBoolean(biometricEnabledKey) === true && preferences.has(biometricNameKey);
}
