/** More than any screen shows at first. */
const firstRows = 24;

/** Tells rows when they come near the screen, so that a long note opens at once and draws only what may be seen. */
export class NearScreen {
  private readonly rows = new Map<Element, () => void>();
  /** What was drawn in full once: it stays so where its row goes. */
  private readonly drawn = new WeakSet<object>();
  private observer: IntersectionObserver | null = null;
  private firstRowsLeft = firstRows;

  /** Gives the function that ends it. */
  watch(scroller: Element): () => void {
    const observer = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) if (isIntersecting) this.arrive(target);
      },
      { root: scroller, rootMargin: '100% 0px' },
    );
    this.observer = observer;
    for (const row of this.rows.keys()) observer.observe(row);
    return () => observer.disconnect();
  }

  /** Whether a new row is drawn in full before anybody knows its place: those that come first are, and the edited one. */
  takesRow(item: object, isEdited: boolean): boolean {
    const isTaken = isEdited || this.drawn.has(item) || this.firstRowsLeft-- > 0;
    if (isTaken) this.drawn.add(item);
    return isTaken;
  }

  /** Waits for the row of an item to come near. Gives the function that ends the waiting. */
  expect(row: Element, item: object, onNear: () => void): () => void {
    this.rows.set(row, () => {
      this.drawn.add(item);
      onNear();
    });
    this.observer?.observe(row);
    return () => this.forget(row);
  }

  private arrive(row: Element): void {
    const onNear = this.rows.get(row);
    this.forget(row);
    onNear?.();
  }

  private forget(row: Element): void {
    this.rows.delete(row);
    this.observer?.unobserve(row);
  }
}
