/** Begins what it is given at once or, where too much is under way, before all that was given earlier and waits. */
export class LatestFirst {
  private readonly waiting: (() => void)[] = [];
  private running = 0;

  constructor(private readonly mostAtOnce: number) {}

  async run<T>(work: () => Promise<T>): Promise<T> {
    if (this.running >= this.mostAtOnce) await new Promise<void>((resolve) => this.waiting.push(resolve));
    else this.running++;
    try {
      return await work();
    } finally {
      const next = this.waiting.pop();
      if (next) next();
      else this.running--;
    }
  }
}
