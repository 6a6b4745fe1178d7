import { type ReadonlySignal, signal } from '@preact/signals';
import { allTexts } from '#l10n/later';
import type { Biometrics, Clock, Lifecycle, Preferences } from '#platform';
import { GracePeriod } from './GracePeriod';
import {
  biometricEnabledKey,
  biometricNameKey,
  enabledKey,
  hashKey,
  isAppLockOn,
  isBiometricUnlockOn,
  saltKey,
} from './isAppLockOn';
import { PasscodeLockout } from './PasscodeLockout';
import { generatePasscodeSalt, hashPasscode, verifyPasscodeHash } from './passcodeHash';

const graceKey = 'app_lock_grace_period_seconds_v1';
const usualGraceSeconds = 30;

interface AppLockServices {
  readonly preferences: Preferences;
  readonly clock: Clock;
  readonly lifecycle: Lifecycle;
  readonly biometrics: Biometrics;
}

type BiometricOutcome = 'success' | 'refused' | 'unavailable' | 'running';

/** Whether the app is locked, and what opens it. */
export class AppLockController {
  readonly lockout: PasscodeLockout;
  readonly hasBiometrics = signal(false);
  /** Counts how often the user came back too late to get in without being asked. */
  readonly lateReturns = signal(0);
  /** Whether nothing but the passcode or the owner can open what was open when it locked. */
  readonly isSealed = signal(false);
  private readonly prompt = signal<AbortController | null>(null);
  private grace: GracePeriod | null = null;
  private isGraceGranted = false;
  private isHiddenByPrompt = false;
  private isPasscodeKnown = false;

  constructor(
    private readonly services: AppLockServices,
    private readonly locked = signal(false),
  ) {
    this.lockout = new PasscodeLockout(services.preferences, services.clock);
    this.hasBiometrics.value = this.biometricEnabled; // Until the device has answered.
    this.locked.value = this.enabled;
  }

  /** Follows the user out of the app and back; gives the function that ends it. */
  start(): () => void {
    void this.refreshBiometrics();
    const stopFollowing = this.services.lifecycle.isInForeground.subscribe((isInForeground) => {
      if (isInForeground) this.comeBack();
      else this.leave();
    });
    return () => {
      stopFollowing();
      this.cancelBiometricPrompt();
      this.lockout.stop();
      this.endGrace();
    };
  }

  get isLocked(): ReadonlySignal<boolean> {
    return this.locked;
  }

  get enabled(): boolean {
    return isAppLockOn(this.services.preferences);
  }

  /** Needs a passcode. */
  setEnabled(isOn: boolean): void {
    if (isOn && !this.hasPasscode) throw new Error('Passcode must be set before enabling app lock.');
    if (isOn !== this.enabled) this.services.preferences.setBoolean(enabledKey, isOn);
  }

  get hasPasscode(): boolean {
    return this.services.preferences.has(hashKey) && this.services.preferences.has(saltKey);
  }

  /** Whoever has not entered it since the app started may have forgotten it, and would be locked out of all notes. */
  get isPasscodeFresh(): boolean {
    return this.hasPasscode && this.isPasscodeKnown;
  }

  async setPasscode(passcode: string): Promise<void> {
    const { preferences } = this.services;
    const salt = generatePasscodeSalt();
    const hash = await hashPasscode(passcode, salt);
    // In one step: with the salt of one passcode and the hash of another, none would open the app.
    preferences.change(
      new Map([
        [saltKey, { type: 'text', value: salt }],
        [hashKey, { type: 'text', value: hash }],
      ]),
    );
    this.isPasscodeKnown = true;
    this.lockout.clear();
  }

  /** What to say to a wrong passcode. After too many the wait says enough. */
  failureText(text: string): string {
    return this.lockout.secondsLeft.value > 0 ? '' : text;
  }

  /** Counts failures. During a lockout every passcode is refused. */
  async verifyPasscode(passcode: string): Promise<boolean> {
    const { preferences } = this.services;
    const hash = preferences.getText(hashKey);
    const salt = preferences.getText(saltKey);
    if (!hash || !salt || this.lockout.secondsLeft.value > 0) return false;
    const isRight = await verifyPasscodeHash(passcode, salt, hash);
    if (isRight) {
      this.isPasscodeKnown = true;
      this.lockout.clear();
    } else this.lockout.registerFailure();
    return isRight;
  }

  get gracePeriodSeconds(): number {
    return this.services.preferences.getInteger(graceKey) ?? usualGraceSeconds;
  }

  setGracePeriodSeconds(seconds: number): void {
    if (seconds !== this.gracePeriodSeconds) this.services.preferences.setInteger(graceKey, seconds);
  }

  /** Locks at once, whatever the grace period says. */
  lock(): void {
    this.endGrace();
    this.locked.value = this.enabled;
    this.isSealed.value = this.enabled;
  }

  unlock(): void {
    this.endGrace();
    this.isSealed.value = false;
    this.locked.value = false;
  }

  get canUseBiometrics(): boolean {
    return this.hasPasscode && this.hasBiometrics.value && this.biometricEnabled;
  }

  get biometricEnabled(): boolean {
    return isBiometricUnlockOn(this.services.preferences);
  }

  /** The owner is checked before it goes on. False when that did not succeed. */
  async enableBiometrics(): Promise<boolean> {
    const { biometrics, preferences } = this.services;
    const name = await biometrics.enrol(allTexts.value.appTitle).catch(() => null);
    if (!name) return false;
    preferences.setText(biometricNameKey, name);
    preferences.setBoolean(biometricEnabledKey, true);
    return true;
  }

  disableBiometrics(): void {
    this.services.preferences.setBoolean(biometricEnabledKey, false);
  }

  async refreshBiometrics(): Promise<void> {
    this.hasBiometrics.value = await this.services.biometrics.isAvailable().catch(() => false);
  }

  get isAuthenticating(): boolean {
    return this.prompt.value !== null;
  }

  /** Asks the device for its owner. The one who asks decides when to unlock. */
  async authenticateBiometric(): Promise<BiometricOutcome> {
    const name = this.services.preferences.getText(biometricNameKey);
    if (!this.canUseBiometrics || !name) return 'unavailable';
    if (this.isAuthenticating) return 'running';
    const prompt = new AbortController();
    this.prompt.value = prompt;
    try {
      return (await this.services.biometrics.verify(name, prompt.signal)) ? 'success' : 'refused';
    } catch (error) {
      console.warn('The device could not check its owner:', error);
      return 'unavailable';
    } finally {
      if (this.prompt.value === prompt) this.prompt.value = null;
    }
  }

  cancelBiometricPrompt(): void {
    this.prompt.value?.abort();
    this.prompt.value = null;
  }

  private leave(): void {
    this.isHiddenByPrompt = this.locked.value && this.isAuthenticating;
    if (!this.enabled || this.grace || this.isHiddenByPrompt) return;
    this.isGraceGranted = !this.locked.value;
    this.locked.value = true;
    this.grace = new GracePeriod(this.gracePeriodSeconds, this.services.clock, () => {
      this.isSealed.value = true;
    });
  }

  private comeBack(): void {
    // Some phones hide the app behind their own prompt; to ask again after that would never end.
    if (!this.locked.value || !this.grace || this.isHiddenByPrompt) return;
    if (this.grace.isOver()) this.lateReturns.value += 1;
    else if (this.isGraceGranted) this.unlock();
  }

  private endGrace(): void {
    this.grace?.stop();
    this.grace = null;
  }
}
