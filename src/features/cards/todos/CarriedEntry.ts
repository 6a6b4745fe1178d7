import { type RowDrag, sortTarget } from '#ui_kit/lists';

/** Where a row was let go: below which header, and how many rows lie between. */
export interface EntryDrop {
  readonly id: string;
  /** As the header's `data-entry-header` names it; null in a list without headers. */
  readonly section: string | null;
  readonly index: number;
}

/** A row on its way through its area. The rows and headers that it passes make room for it. */
export class CarriedEntry {
  private readonly others: readonly HTMLElement[];
  private readonly heights: readonly number[];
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
    const tops = blocks.map((block) => block.getBoundingClientRect().top);
    const end = blocks.at(-1)?.getBoundingClientRect().bottom ?? 0;
    const heights = tops.map((top, index) => (tops[index + 1] ?? end) - top);
    this.from = this.to = blocks.indexOf(row);
    this.start = (tops[this.from] ?? 0) - (tops[0] ?? 0);
    this.height = heights[this.from] ?? 0;
    this.others = blocks.toSpliced(this.from, 1);
    this.heights = heights.toSpliced(this.from, 1);
    row.dataset.lifted = 'true';
  }

  /** True when it reached another place. */
  move({ moved }: RowDrag): boolean {
    this.row.style.transform = `translateY(${moved.y}px)`;
    const top = this.start + moved.y;
    const leadingEdge = moved.y >= this.lastY ? top + this.height : top;
    this.lastY = moved.y;
    const target = sortTarget(this.heights, 0, { height: this.height, leadingEdge }, this.to);
    return this.makeRoomAt(this.isOverFoldedHeader(target, top) ? target + 1 : target);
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
      row?.animate({ transform: [`translateY(${distance}px)`, 'none'] }, { duration: 200, easing: 'ease-out' });
    });
  }

  /** A folded section has no rows to aim between: what is let go on its header belongs into it. */
  private isOverFoldedHeader(target: number, top: number): boolean {
    if (target >= this.to || !this.others[target]?.querySelector('[aria-expanded=false]')) return false;
    const headerTop = this.heights.slice(0, target).reduce((sum, height) => sum + height, 0);
    return top > headerTop - this.height / 2;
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
