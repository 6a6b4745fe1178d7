import type PhotoSwipe from 'photoswipe';
import type { SlideData } from 'photoswipe';
import { itemOf } from './mediaSlides';

/** A picture is in one place only: while the pages show it, its place on the page below is empty. */
export class PagerOrigin {
  private hidden: HTMLElement | null = null;

  /** `find` gives the element on the page below that shows an item. */
  constructor(private readonly find: (id: string) => Element | null) {}

  /** The picture out of which an item grows and into which it goes back. */
  of(data: SlideData | undefined): HTMLElement | null {
    return (data && this.find(itemOf(data).id)?.querySelector('.attachment-picture')) ?? null;
  }

  hide(data: SlideData | undefined): void {
    this.reveal();
    this.hidden = this.of(data)?.closest('button') ?? null;
    if (this.hidden) this.hidden.style.visibility = 'hidden';
  }

  reveal(): void {
    if (this.hidden) this.hidden.style.visibility = '';
    this.hidden = null;
  }

  /** A paused video and square corners would jump when the place below shows its own picture again. */
  takeBack({ currSlide, options }: PhotoSwipe): void {
    const { hidden } = this;
    if (!hidden || options.showHideAnimationType === 'none') return;
    const duration = Number(options.hideAnimationDuration);
    this.reveal();
    hidden.animate({ opacity: [0, 0, 1], offset: [0, 0.8, 0.92] }, duration);
    currSlide?.container.animate({ opacity: [1, 1, 0], offset: [0, 0.92, 1] }, { duration, fill: 'forwards' });
  }
}
