import { computed, signal } from '@preact/signals';
import type { CardMessage } from '#features/cards/core';
import { compareByAge } from './compareByAge';

/** The messages that the user chose to do something with. They stay chosen when the page scrolls far away. */
export class ChatSelection {
  readonly isActive = signal(false);
  private readonly chosen = signal<ReadonlyMap<string, CardMessage>>(new Map());
  readonly count = computed(() => this.chosen.value.size);

  has(id: string): boolean {
    return this.chosen.value.has(id);
  }

  /** The oldest first. */
  messages(): readonly CardMessage[] {
    return [...this.chosen.peek().values()].toSorted(compareByAge);
  }

  start(message: CardMessage): void {
    this.isActive.value = true;
    this.chosen.value = new Map([[message.id, message]]);
  }

  toggle(message: CardMessage): void {
    const chosen = new Map(this.chosen.value);
    if (!chosen.delete(message.id)) chosen.set(message.id, message);
    this.chosen.value = chosen;
  }

  /** What others change stays chosen as it is by now; what they delete or move away does not. */
  async follow(ids: ReadonlySet<string>, load: (id: string) => Promise<CardMessage | null>): Promise<void> {
    const changed = [...this.chosen.peek().keys()].filter((id) => ids.has(id));
    const found = await Promise.all(changed.map(load));
    const now = new Map(changed.map((id, index) => [id, found[index] ?? null]));
    this.chosen.value = new Map([...this.chosen.peek()].map(([id, message]) => [id, now.get(id) ?? message]));
    const gone = changed.filter((id) => now.get(id) === null);
    if (gone.length > 0) this.drop(new Set(gone));
  }

  /** Drops messages; without any left the selection ends. */
  drop(ids: ReadonlySet<string>): void {
    this.chosen.value = new Map([...this.chosen.value].filter(([id]) => !ids.has(id)));
    if (this.chosen.value.size === 0) this.isActive.value = false;
  }

  end(): void {
    this.isActive.value = false;
    this.chosen.value = new Map();
  }
}
