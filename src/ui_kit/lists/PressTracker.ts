export interface Point {
  readonly x: number;
  readonly y: number;
}

/** What a press on a row has turned into so far. */
export type PressPhase = 'idle' | 'waiting' | 'swiping' | 'held' | 'dragging';

const usualHold = 350; // Milliseconds.

/** Decides what a press on a row means: a tap, a swipe, holding it, or holding and dragging it. */
export class PressTracker {
  private currentPhase: PressPhase = 'idle';
  private origin: Point = { x: 0, y: 0 };
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly onHoldStart: () => void) {}

  get phase(): PressPhase {
    return this.currentPhase;
  }

  /** `hold` is how long the row has to be held before it can be dragged, in milliseconds; at 0 it is dragged at once. */
  down(at: Point, hold = usualHold): void {
    this.end();
    this.origin = at;
    this.currentPhase = hold > 0 ? 'waiting' : 'dragging';
    if (hold <= 0) return;
    this.timer = setTimeout(() => {
      this.currentPhase = 'held';
      this.onHoldStart();
    }, hold);
  }

  move(to: Point): PressPhase {
    const [x, y] = [Math.abs(to.x - this.origin.x), Math.abs(to.y - this.origin.y)];
    const distance = Math.hypot(x, y);
    if (this.currentPhase === 'held' && distance >= 8) this.currentPhase = 'dragging';
    if (this.currentPhase !== 'waiting') return this.currentPhase;
    const isSwipe = x >= 6 && x >= 1.25 * y;
    if (isSwipe || distance >= 18) this.end();
    if (isSwipe) this.currentPhase = 'swiping';
    return this.currentPhase;
  }

  /** Gives the phase in which the press ended. */
  end(): PressPhase {
    const phase = this.currentPhase;
    clearTimeout(this.timer);
    this.currentPhase = 'idle';
    return phase;
  }
}
