import { signal } from '@preact/signals';
import { type Clock, formatTime, type Preferences, parseTime } from '#platform';

const failuresKey = 'app_lock_failed_attempts_v1';
const untilKey = 'app_lock_locked_until_v1';
const freeTries = 4;
/** In seconds, after the fifth failure and each one that follows. */
const steps = [30, 60, 5 * 60, 15 * 60];

/** After a few wrong passcodes each further one costs time. Both outlive a restart. */
export class PasscodeLockout {
  /** Whole seconds until the next try; 0 when there is no wait. */
  readonly secondsLeft = signal(0);
  private ticking: ReturnType<typeof setInterval> | undefined;

  constructor(
    private readonly preferences: Preferences,
    private readonly clock: Clock,
  ) {
    const until = parseTime(preferences.getText(untilKey) ?? '');
    if (!until) return;
    const left = (until.micros - clock.now().micros) / 1000;
    if (left > 0)
      this.begin(Math.min(left, this.step * 1000)); // A clock that was set back makes no wait longer.
    else preferences.remove(untilKey);
  }

  registerFailure(): void {
    this.preferences.setInteger(failuresKey, this.failures + 1);
    if (this.step > 0) this.begin(this.step * 1000);
  }

  clear(): void {
    this.stop();
    for (const key of [failuresKey, untilKey]) if (this.preferences.has(key)) this.preferences.remove(key);
  }

  stop(): void {
    clearInterval(this.ticking);
    this.secondsLeft.value = 0;
  }

  private get failures(): number {
    return this.preferences.getInteger(failuresKey) ?? 0;
  }

  private get step(): number {
    return steps[Math.min(this.failures - freeTries, steps.length) - 1] ?? 0;
  }

  private begin(millis: number): void {
    this.stop();
    const until = this.clock.now().micros + millis * 1000;
    this.preferences.setText(untilKey, formatTime({ micros: until, isUtc: false }));
    const end = performance.now() + millis;
    // The clock can be set back, and the other measure stands still while a phone sleeps: whichever is over first counts.
    const tick = () => {
      const left = Math.min(end - performance.now(), (until - this.clock.now().micros) / 1000);
      if (left <= 0) this.stop();
      else this.secondsLeft.value = Math.ceil(left / 1000);
    };
    this.ticking = setInterval(tick, 1000);
    tick();
  }
}
