import type { Clock } from './Clock';
import type { Time } from './Time';

const clockJumpMicros = 50_000;

/** The device's clock with microseconds. Browsers tell whole milliseconds at best; the other digits are drawn. */
export class SystemClock implements Clock {
  private last = 0;

  nowMicros(): number {
    this.last = Math.max(this.last + 1, deviceMicros());
    return this.last;
  }

  /** Follows the device when its clock was set back; only `nowMicros` has to keep rising then. */
  now(): Time {
    const device = deviceMicros();
    const rising = this.nowMicros();
    return { micros: rising - device > clockJumpMicros ? device : rising, isUtc: false };
  }
}

/** Never behind `Date.now()`, by which timers ring: what is due would seem to be still to come, and ring again. */
function deviceMicros(): number {
  return Date.now() * 1000 + Math.floor(Math.random() * 1000);
}
