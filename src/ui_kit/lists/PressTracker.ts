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

  /** `hold` is how long the row has to be pressed until it is held, in milliseconds. */
  down(at: Point, hold = usualHold): void {
    this.end();
    this.origin = at;
    this.currentPhase = 'waiting';
    if (hold > 0) this.timer = setTimeout(() => this.hold(), hold);
    else this.hold();
  }

  /** The row is held now, without waiting any longer. */
  hold(): void {
    clearTimeout(this.timer);
    this.currentPhase = 'held';
    this.onHoldStart();
  }

  /** The held row is dragged from now on, without waiting for the finger to move. */
  lift(): void {
    this.currentPhase = 'dragging';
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
