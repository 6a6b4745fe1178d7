import type { Clock } from './Clock';
import type { Time } from './Time';

const clockJumpMillis = 50;

/** The device's clock with microseconds. Browsers round time to 0.1 or 1 ms; the digits that they leave out are drawn. */
export class SystemClock implements Clock {
  private last = 0;
  private originMillis = performance.timeOrigin;

  nowMicros(): number {
    this.last = Math.max(this.last + 1, this.deviceMicros());
    return this.last;
  }

  /** Follows the device when its clock was set back; only `nowMicros` has to keep rising then. */
  now(): Time {
    const device = this.deviceMicros();
    const rising = this.nowMicros();
    return { micros: rising - device > clockJumpMillis * 1000 ? device : rising, isUtc: false };
  }

  private deviceMicros(): number {
    const elapsed = performance.now();
    const date = Date.now();
    // The elapsed time stands still while a phone sleeps and knows nothing of a newly set clock.
    if (Math.abs(date - this.originMillis - elapsed) > clockJumpMillis) this.originMillis = date - elapsed;
    return Math.floor(this.originMillis + elapsed) * 1000 + Math.floor(Math.random() * 1000);
  }
}
