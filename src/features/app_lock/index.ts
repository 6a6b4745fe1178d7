export { AppLockGate, fetchLock } from './AppLockGate';
export { appLockSummary, openAppLockSettings } from './openAppLockSettings';
