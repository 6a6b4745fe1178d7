import type { Point } from './PressTracker';
import { scrollerOf } from './scrollerOf';

const edge = 72;
const fastest = 14; // Pixels a frame.

/** Scrolls a list while a dragged row is held near the upper or lower edge of what is seen of it. */
export class AutoScroll {
  private readonly scroller: Element;
  private readonly startTop: number;
  private frame = 0;

  constructor(
    list: HTMLElement,
    private readonly pointer: () => Point,
  ) {
    this.scroller = scrollerOf(list);
    this.startTop = this.scroller.scrollTop;
  }

  /** How far the list went since the press began. */
  get distance(): number {
    return this.scroller.scrollTop - this.startTop;
  }

  start(onScroll: () => void): void {
    const step = () => {
      const before = this.scroller.scrollTop;
      this.scroller.scrollTop += this.speed();
      if (this.scroller.scrollTop !== before) onScroll();
      this.frame = requestAnimationFrame(step);
    };
    this.frame = requestAnimationFrame(step);
  }

  stop(): void {
    cancelAnimationFrame(this.frame);
  }

  private speed(): number {
    const { top, bottom } = this.scroller.getBoundingClientRect();
    const { y } = this.pointer();
    const depth = Math.max(0, y - (bottom - edge)) - Math.max(0, top + edge - y);
    return Math.round((Math.max(-edge, Math.min(edge, depth)) / edge) * fastest);
  }
}
