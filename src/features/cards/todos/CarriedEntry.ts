import { animateOnce } from '#ui_kit';
import type { RowDrag } from '#ui_kit/lists';

/** Where a row was let go: below which header, and how many rows lie between. */
export interface EntryDrop {
  readonly id: string;
  /** As the header's `data-entry-header` names it; null in a list without headers. */
  readonly section: string | null;
  readonly index: number;
}

/**
 * A row on its way through its area. The rows and headers that it passes make room for it. Only those beside it are
 * measured: the ones far from the screen have not got their height yet.
 */
export class CarriedEntry {
  private readonly others: readonly HTMLElement[];
  private readonly height: number;
  private readonly start: number;
  private readonly from: number;
  private to: number;
  private lastY = 0;
  /** Only these have styles to take back; a long note has hundreds of others. */
  private readonly shifted = new Set<HTMLElement>();

  constructor(
    readonly row: HTMLElement,
    area: HTMLElement,
  ) {
    const blocks = [...area.querySelectorAll<HTMLElement>('[data-row], [data-entry-header]')];
    this.from = this.to = blocks.indexOf(row);
    this.start = row.offsetTop;
    this.height = (blocks[this.from + 1]?.offsetTop ?? this.start + row.offsetHeight) - this.start;
    this.others = blocks.toSpliced(this.from, 1);
    row.dataset.lifted = 'true';
  }

  /** True when it reached another place. */
  move({ moved }: RowDrag): boolean {
    const top = this.start + moved.y;
    const leadingEdge = moved.y >= this.lastY ? top + this.height : top;
    this.lastY = moved.y;
    let to = this.to;
    while (to < this.others.length && leadingEdge >= this.middleOf(to) + this.height) to++;
    while (to > 0 && leadingEdge < this.middleOf(to - 1)) to--;
    if (this.isOverFoldedHeader(to, top)) to++;
    this.row.style.transform = `translateY(${top - this.row.offsetTop}px)`;
    return this.makeRoomAt(to);
  }

  /** Moves by one place without a finger. */
  step(step: 1 | -1): void {
    this.makeRoomAt(Math.min(this.to + step, this.others.length));
  }

  /** Null at its old place. */
  get drop(): EntryDrop | null {
    if (this.to === this.from) return null;
    const above = this.others.slice(0, this.to);
    const header = above.findLastIndex((block) => block.dataset.entryHeader);
    const section = above[header]?.dataset.entryHeader ?? null;
    return { id: this.row.dataset.row ?? '', section, index: above.length - header - 1 };
  }

  /** Everything goes to where the page has it now; the row glides there from the finger. */
  settle(): void {
    const { top } = this.row.getBoundingClientRect();
    // The page draws what changed before the next frame.
    requestAnimationFrame(() => {
      delete this.row.dataset.lifted;
      for (const block of [...this.shifted, this.row]) block.removeAttribute('style');
      const row = document.querySelector<HTMLElement>(`[data-row="${CSS.escape(this.row.dataset.row ?? '')}"]`);
      const distance = top - (row?.getBoundingClientRect().top ?? top);
      if (row) animateOnce(row, { transform: [`translateY(${distance}px)`, 'none'] }, 200);
    });
  }

  /** A folded section has no rows to aim between: what is let go on its header belongs into it. */
  private isOverFoldedHeader(target: number, top: number): boolean {
    if (target >= this.to || !this.others[target]?.querySelector('[aria-expanded=false]')) return false;
    return top > this.topOf(target) - this.height / 2;
  }

  private middleOf(index: number): number {
    return this.topOf(index) + (this.others[index]?.offsetHeight ?? 0) / 2;
  }

  /** As if the carried row were not there. */
  private topOf(index: number): number {
    return (this.others[index]?.offsetTop ?? 0) - (index >= this.from ? this.height : 0);
  }

  private makeRoomAt(target: number): boolean {
    const first = this.others[0]?.dataset.entryHeader ? 1 : 0; // Nothing stands above the first header.
    const to = Math.max(target, first);
    if (to === this.to) return false;
    const changed = this.others.slice(Math.min(to, this.to), Math.max(to, this.to));
    const offset = Math.min(to, this.to);
    for (const [index, block] of changed.entries()) {
      const shift = (offset + index >= to ? 1 : 0) - (offset + index >= this.from ? 1 : 0);
      block.style.transition = 'transform 180ms var(--ease-in-out)';
      block.style.transform = shift ? `translateY(${shift * this.height}px)` : '';
      this.shifted.add(block);
    }
    this.to = to;
    return true;
  }
}
