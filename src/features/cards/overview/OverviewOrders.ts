import { computed, type ReadonlySignal, signal } from '@preact/signals';
import {
  type CardsOverviewOrder,
  type CardsOverviewOrderKind,
  type CardsRepository,
  type CardThread,
  loadOverviewOrder,
} from '#features/cards/core';
import type { Preferences } from '#platform';
import { compareCardsForList } from './compareCardsForList';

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

  /** Pinned cards first. Cards that have no place yet come before those that were arranged. */
  sorted(kind: CardsOverviewOrderKind, threads: readonly CardThread[]): readonly CardThread[] {
    const places = new Map(this.orders[kind].value.threadIds.map((id, place) => [id, place]));
    return threads.toSorted((a, b) => {
      if (a.isPinned !== b.isPinned) return a.isPinned ? -1 : 1;
      const [placeOfA = -1, placeOfB = -1] = [places.get(a.id), places.get(b.id)];
      return placeOfA - placeOfB || compareCardsForList(a, b);
    });
  }

  /** Shows the new order at once and stores it. `sectionIds` are the cards among which one was moved. */
  async arrange(order: CardsOverviewOrder, sectionIds: readonly string[]): Promise<void> {
    this.arranged.value = new Map(this.arranged.value).set(order.kind, order);
    try {
      await this.cards.reorderThreads(order, sectionIds);
    } finally {
      if (this.arranged.value.get(order.kind) === order) {
        this.arranged.value = new Map([...this.arranged.value].filter(([kind]) => kind !== order.kind));
      }
    }
  }
}
