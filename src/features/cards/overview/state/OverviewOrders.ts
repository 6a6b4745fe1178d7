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
import type { DroppedTile } from '../board/TileDrag';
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

  sorted(kind: CardsOverviewOrderKind, threads: readonly CardThread[]): readonly CardThread[] {
    return inOverviewOrder(threads.toSorted(compareCardsForList), this.orders[kind].value);
  }

  /**
   * Moves the dropped card alone, and shows that at once. `ids` may be those that a search left of its section; all cards
   * between them keep their places.
   */
  async arrange(kind: CardsOverviewOrderKind, dropped: DroppedTile, threads: readonly CardThread[]): Promise<void> {
    const card = threads.find(({ id }) => id === dropped.id);
    if (!card) return; // Another device deleted it meanwhile.
    const before = this.orders[kind].value;
    const placed = new Set(before.threadIds);
    const listed = this.sorted(kind, threads).map((thread) => thread.id);
    const inOrder = [...listed.filter((id) => !placed.has(id)), ...before.threadIds];
    const threadIds = movedBeside(inOrder, dropped);
    const section = new Set(threads.filter(({ isPinned }) => isPinned === card.isPinned).map(({ id }) => id));
    const arrangedIds = threadIds === inOrder ? [] : threadIds.filter((id) => section.has(id));
    const order: CardsOverviewOrder = {
      kind,
      threadIds,
      stickyMasonryColumns: new Map([...before.stickyMasonryColumns, ...dropped.columns]),
    };
    this.arranged.value = new Map(this.arranged.value).set(kind, order);
    try {
      // The wide and the compact list are arranged for themselves.
      await this.cards.reorderThreads(order, kind === 'stickyLinear' ? [] : arrangedIds);
    } finally {
      if (this.arranged.value.get(kind) === order) {
        this.arranged.value = new Map([...this.arranged.value].filter(([other]) => other !== kind));
      }
    }
  }
}

/** The card goes directly before the one that follows it now, or behind the last one. */
function movedBeside(inOrder: readonly string[], { id, ids }: DroppedTile): readonly string[] {
  const known = new Set(inOrder);
  const shown = ids.filter((other) => known.has(other)); // One can have been deleted meanwhile.
  const isShown = new Set(shown);
  if (inOrder.filter((other) => isShown.has(other)).every((other, place) => other === shown[place])) return inOrder;
  const others = inOrder.filter((other) => other !== id);
  const place = shown.indexOf(id);
  const next = shown[place + 1];
  return others.toSpliced(next ? others.indexOf(next) : others.indexOf(shown[place - 1] ?? '') + 1, 0, id);
}
