import { type ReadonlySignal, signal } from '@preact/signals';
import type { CardsChange } from './CardsChange';

type Listener = (change: CardsChange) => void;

/** Brings the store's notices to the screens that show what changed. */
export class CardsChangeNotifier {
  private readonly listeners = new Set<Listener>();
  private readonly raised = signal(0);

  /** Rises with every change; whoever reads it in a computed value or an effect runs again. */
  readonly revision: ReadonlySignal<number> = this.raised;

  /** Hands on each change once. Gives the function that ends it. */
  listen(listener: Listener): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }

  notify(change: CardsChange): void {
    this.raised.value++;
    for (const listener of [...this.listeners]) listener(change);
  }
}
