import type { Clock } from '#platform';

const watchMillis = 1000;
/** Networks correct a phone's clock by less than this. */
const correctionMicros = 1_000_000;

/**
 * The time after leaving in which the app opens again by itself. A clock that was set back ends it; to notice that also on
 * a phone that slept meanwhile, it is watched all the time.
 */
export class GracePeriod {
  private readonly start = performance.now();
  private readonly startMicros: number;
  private latestMicros: number;
  private hasEnded = false;
  private readonly watching: ReturnType<typeof setInterval>;

  constructor(
    private readonly seconds: number,
    private readonly clock: Clock,
    private readonly onOver: () => void,
  ) {
    this.startMicros = clock.now().micros;
    this.latestMicros = this.startMicros;
    this.watching = setInterval(() => this.isOver(), watchMillis);
  }

  isOver(): boolean {
    const now = this.clock.now().micros;
    const elapsed = Math.max((now - this.startMicros) / 1000, performance.now() - this.start);
    this.hasEnded ||= now < this.latestMicros - correctionMicros || elapsed >= this.seconds * 1000;
    this.latestMicros = Math.max(now, this.latestMicros);
    if (this.hasEnded) {
      this.stop();
      this.onOver();
    }
    return this.hasEnded;
  }

  stop(): void {
    clearInterval(this.watching);
  }
}
