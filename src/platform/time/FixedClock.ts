import type { Clock } from './Clock';
import type { Time } from './Time';

/** A clock for tests: it stands until it is moved, and only `nowMicros` counts on. */
export class FixedClock implements Clock {
  constructor(private micros = Date.UTC(2024, 2, 5, 6, 7, 9) * 1000) {}

  nowMicros(): number {
    return ++this.micros;
  }

  now(): Time {
    return { micros: this.micros, isUtc: false };
  }

  advance(millis: number): void {
    this.micros += millis * 1000;
  }
}
