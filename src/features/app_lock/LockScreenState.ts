import { computed, signal } from '@preact/signals';
import { allTexts } from '#l10n/later';
import { hapticTapIfEnabled } from '#ui_kit';
import type { AppLockController } from './AppLockController';
import { PasscodeEntry } from './PasscodeEntry';

const firstPromptMillis = 650;
const returnPromptMillis = 300;
/** A lock that vanishes at once looks like a fault. */
const shownMillis = 720;

/** The lock screen from the moment it is shown until it opens. */
export class LockScreenState {
  readonly entry = new PasscodeEntry((passcode) => this.submit(passcode));
  /** How the last look at the owner ended, if that was without success. */
  private readonly outcome = signal<'refused' | 'unavailable' | null>(null);
  readonly canRetry = computed(() => this.lock.canUseBiometrics && this.outcome.value === 'refused');
  readonly isUnavailable = computed(() => this.outcome.value === 'unavailable');
  private readonly shownAt = performance.now();
  private timer: ReturnType<typeof setTimeout> | undefined;
  private isClosed = false;

  constructor(readonly lock: AppLockController) {}

  /** Begins to ask by itself where the user wants that; gives the function that ends it. */
  start(): () => void {
    if (this.lock.gracePeriodSeconds === 0) this.askSoon(firstPromptMillis);
    const known = this.lock.lateReturns.peek();
    const stopFollowing = this.lock.lateReturns.subscribe((count) => {
      if (count !== known) this.askSoon(returnPromptMillis);
    });
    return () => {
      stopFollowing();
      clearTimeout(this.timer);
      this.isClosed = true;
    };
  }

  type(digits: string): void {
    if (this.lock.lockout.secondsLeft.value > 0) return;
    clearTimeout(this.timer);
    this.lock.cancelBiometricPrompt();
    this.outcome.value = null;
    this.entry.type(digits);
  }

  /** Asks the device for its owner. */
  async askOwner(): Promise<void> {
    clearTimeout(this.timer);
    if (!this.lock.canUseBiometrics || this.lock.isAuthenticating) return;
    this.entry.clear();
    this.entry.error.value = null;
    this.outcome.value = null;
    const outcome = await this.lock.authenticateBiometric();
    if (this.isClosed || outcome === 'running') return;
    if (outcome === 'success') {
      await new Promise((resolve) => setTimeout(resolve, this.shownAt + shownMillis - performance.now()));
      if (!this.isClosed) this.lock.unlock();
    } else if (this.entry.count.value === 0) this.outcome.value = outcome;
  }

  private askSoon(millis: number): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => {
      if (this.entry.count.value === 0) void this.askOwner();
    }, millis);
  }

  private async submit(passcode: string): Promise<string | null> {
    if (!(await this.lock.verifyPasscode(passcode))) {
      return this.lock.failureText(allTexts.value.incorrectPasscode);
    }
    hapticTapIfEnabled();
    this.lock.unlock();
    return null;
  }
}
