type Listener = (isNear: boolean) => void;

/** Tells rows whether they are on the screen or about to be, so that a long note draws only those in full. */
export class NearScreen {
  private readonly rows = new Map<Element, Listener>();
  private observer: IntersectionObserver | null = null;

  /** Gives the function that ends it. */
  watch(scroller: Element): () => void {
    const observer = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) this.rows.get(target)?.(isIntersecting);
      },
      { root: scroller, rootMargin: '100% 0px' },
    );
    this.observer = observer;
    for (const row of this.rows.keys()) observer.observe(row);
    return () => observer.disconnect();
  }

  follow(row: Element, listener: Listener): () => void {
    this.rows.set(row, listener);
    this.observer?.observe(row);
    return () => {
      this.rows.delete(row);
      this.observer?.unobserve(row);
    };
  }
}
