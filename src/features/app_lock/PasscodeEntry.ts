import { computed, signal } from '@preact/signals';
import { errorText } from '#platform';
import { hapticImpactIfEnabled, spendPress } from '#ui_kit';

const passcodeLength = 6;
/** So that the last dot is seen to fill. */
const seenMillis = 100;

/** A passcode while it is entered. The last digit submits it. */
export class PasscodeEntry {
  readonly error = signal<string | null>(null);
  private readonly digits = signal('');
  readonly count = computed(() => this.digits.value.length);

  /** `submit` says what is wrong with the passcode, if only in an empty text; null accepts it and ends the entry. */
  constructor(private readonly submit: (passcode: string) => Promise<string | null> | string | null) {}

  type(digits: string): void {
    if (this.count.value === passcodeLength) return;
    this.error.value = null;
    this.digits.value = (this.digits.value + digits).slice(0, passcodeLength);
    if (this.count.value === passcodeLength) setTimeout(() => void this.check(), seenMillis);
  }

  erase(): void {
    if (this.count.value === passcodeLength) return; // It is being checked.
    this.error.value = null;
    this.digits.value = this.digits.value.slice(0, -1);
  }

  clear(): void {
    if (this.count.value < passcodeLength) this.digits.value = '';
  }

  private async check(): Promise<void> {
    const error = await this.findError();
    if (error === null) {
      spendPress(); // The finger may still lie on the last key, and something else under it by now.
      return;
    }
    hapticImpactIfEnabled();
    this.digits.value = '';
    this.error.value = error || null;
  }

  private async findError(): Promise<string | null> {
    try {
      return await this.submit(this.digits.value);
    } catch (error) {
      return errorText(error);
    }
  }
}
