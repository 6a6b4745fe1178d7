import { signal } from '@preact/signals';

/** Which cards are selected for an action on all of them. It stays on when the last one is taken out again. */
export class CardSelection {
  readonly isOn = signal(false);
  /** In the order in which they were selected. */
  readonly ids = signal<ReadonlySet<string>>(new Set());

  /** Whether a card is selected; undefined while nothing can be. */
  markOf(id: string): boolean | undefined {
    return this.isOn.value ? this.ids.value.has(id) : undefined;
  }

  /** Selects only this card. */
  start(id: string): void {
    this.isOn.value = true;
    this.ids.value = new Set([id]);
  }

  /** Starts the selection when none is on. */
  toggle(id: string): void {
    const ids = new Set(this.ids.value);
    if (!ids.delete(id)) ids.add(id);
    this.isOn.value = true;
    this.ids.value = ids;
  }

  exit(): void {
    this.isOn.value = false;
    this.ids.value = new Set();
  }

  /** Cards that went away leave the selection, and with the last of them it ends. */
  keepOnly(isThere: (id: string) => boolean): void {
    const kept = [...this.ids.value].filter(isThere);
    if (kept.length === this.ids.value.size) return;
    if (kept.length) this.ids.value = new Set(kept);
    else this.exit();
  }
}
