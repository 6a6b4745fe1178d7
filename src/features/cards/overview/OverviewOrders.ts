import { computed, type ReadonlySignal, signal } from '@preact/signals';
import {
  type CardsOverviewOrder,
  type CardsOverviewOrderKind,
  type CardsRepository,
  type CardThread,
  inOverviewOrder,
  loadOverviewOrder,
} from '#features/cards/core';
import type { Preferences } from '#platform';
import { compareCardsForList } from './compareCardsForList';
import type { TileArrangement } from './TileDrag';

/** The order that the user gave each list. */
export class OverviewOrders {
  /** On their way to the store. */
  private readonly arranged = signal<ReadonlyMap<CardsOverviewOrderKind, CardsOverviewOrder>>(new Map());
  private readonly orders: Readonly<Record<CardsOverviewOrderKind, ReadonlySignal<CardsOverviewOrder>>>;

  constructor(
    private readonly cards: CardsRepository,
    preferences: Preferences,
  ) {
    const orderOf = (kind: CardsOverviewOrderKind) =>
      computed(() => this.arranged.value.get(kind) ?? loadOverviewOrder(preferences, kind));
    this.orders = { sticky: orderOf('sticky'), stickyLinear: orderOf('stickyLinear'), chats: orderOf('chats') };
  }

  /** The columns that the user chose in the grid. */
  get columns(): ReadonlyMap<string, number> {
    return this.orders.sticky.value.stickyMasonryColumns;
  }

  sorted(kind: CardsOverviewOrderKind, threads: readonly CardThread[]): readonly CardThread[] {
    return inOverviewOrder(threads.toSorted(compareCardsForList), this.orders[kind].value);
  }

  /**
   * Puts the cards of a section, or those that a search left of it, into a new order and shows it at once. All other cards
   * keep their places.
   */
  async arrange(
    kind: CardsOverviewOrderKind,
    { ids, columns }: TileArrangement,
    threads: readonly CardThread[],
  ): Promise<void> {
    const before = this.orders[kind].value;
    const all = new Set([...this.sorted(kind, threads).map((thread) => thread.id), ...before.threadIds]);
    const placed = new Set(before.threadIds);
    const inOrder = [...[...all].filter((id) => !placed.has(id)), ...before.threadIds];
    const moved = new Set(ids.filter((id) => all.has(id))); // One can have been deleted elsewhere meanwhile.
    const next = moved.values();
    const threadIds = inOrder.map((id) => (moved.has(id) ? (next.next().value ?? id) : id));
    const wasMoved = threadIds.some((id, place) => id !== inOrder[place]);
    const order: CardsOverviewOrder = {
      kind,
      threadIds,
      stickyMasonryColumns: new Map([...before.stickyMasonryColumns, ...columns]),
    };
    this.arranged.value = new Map(this.arranged.value).set(kind, order);
    try {
      // The wide and the compact list are arranged for themselves.
      await this.cards.reorderThreads(order, wasMoved && kind !== 'stickyLinear' ? ids : []);
    } finally {
      if (this.arranged.value.get(kind) === order) {
        this.arranged.value = new Map([...this.arranged.value].filter(([other]) => other !== kind));
      }
    }
  }
}
