export interface Point {
  readonly x: number;
  readonly y: number;
}

/** What a press on a row has turned into so far. */
export type PressPhase = 'idle' | 'waiting' | 'swiping' | 'held' | 'dragging';

const holdMilliseconds = 350;

/** Decides what a press on a row means: a tap, a swipe, holding it, or holding and dragging it. */
export class PressTracker {
  private currentPhase: PressPhase = 'idle';
  private origin: Point = { x: 0, y: 0 };
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly onHoldStart: () => void) {}

  get phase(): PressPhase {
    return this.currentPhase;
  }

  /** A press on a row's handle drags at once. */
  down(at: Point, isHandle = false): void {
    this.end();
    this.origin = at;
    this.currentPhase = isHandle ? 'dragging' : 'waiting';
    if (isHandle) return;
    this.timer = setTimeout(() => {
      this.currentPhase = 'held';
      this.onHoldStart();
    }, holdMilliseconds);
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
