import type { Point } from './PressTracker';
import { scrollerOf } from './scrollerOf';

const edge = 72;
const fastest = 14; // Pixels a frame.

/** Scrolls a list while a dragged row is held near the upper or lower edge of what is seen of it. */
export class AutoScroll {
  private readonly scroller: Element;
  private readonly startTop: number;
  /** The end of the list; a row that is carried beyond it would move it on and on. */
  private lastTop = 0;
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
    const area = this.scroller.getBoundingClientRect();
    this.lastTop = this.scroller.scrollHeight - this.scroller.clientHeight;
    const step = () => {
      const speed = this.speedIn(area);
      // Even to read the place, or to write the same one, would lay out the page in every frame.
      if (speed) this.scrollBy(speed, onScroll);
      this.frame = requestAnimationFrame(step);
    };
    this.frame = requestAnimationFrame(step);
  }

  stop(): void {
    cancelAnimationFrame(this.frame);
  }

  private scrollBy(distance: number, onScroll: () => void): void {
    const before = this.scroller.scrollTop;
    this.scroller.scrollTop = Math.min(before + distance, this.lastTop);
    if (this.scroller.scrollTop !== before) onScroll();
  }

  private speedIn({ top, bottom }: DOMRect): number {
    const { y } = this.pointer();
    const depth = Math.max(0, y - (bottom - edge)) - Math.max(0, top + edge - y);
    return Math.round((Math.max(-edge, Math.min(edge, depth)) / edge) * fastest);
  }
}
