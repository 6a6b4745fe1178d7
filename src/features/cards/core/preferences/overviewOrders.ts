import { type Preferences, parseJson } from '#platform';
import { CardsOverviewOrder, normalizeThreadIds, parseMasonryColumns } from '../records/CardsOverviewOrder';
import type { CardThread } from '../records/CardThread';
import type { CardsOverviewOrderKind } from '../records/enums';

const orderKeys: Readonly<Record<CardsOverviewOrderKind, string>> = {
  sticky: 'cards_overview_sticky_order_v1',
  stickyLinear: 'cards_overview_sticky_linear_order_v1',
  chats: 'cards_overview_chats_order_v1',
};
const columnsKey = 'cards_overview_sticky_masonry_columns_v1';

/** The user's order of one overview list; empty until it was arranged for the first time. */
export function loadOverviewOrder(preferences: Preferences, kind: CardsOverviewOrderKind): CardsOverviewOrder {
  const threadIds = normalizeThreadIds(preferences.getTextList(orderKeys[kind]) ?? []);
  return { kind, threadIds, stickyMasonryColumns: kind === 'sticky' ? loadColumns(preferences) : new Map() };
}

/** Stores the order on this device only. */
export function saveOverviewOrder(preferences: Preferences, order: CardsOverviewOrder): void {
  preferences.setTextList(orderKeys[order.kind], normalizeThreadIds(order.threadIds));
  if (order.kind !== 'sticky') return;
  preferences.setText(columnsKey, JSON.stringify(CardsOverviewOrder.toJson(order).stickyMasonryColumns));
}

/**
 * Puts cards that stand in their natural order into the user's. Pinned ones stay first; those that have no place yet come
 * before those that were arranged.
 */
export function inOverviewOrder<Card extends Pick<CardThread, 'id' | 'isPinned'>>(
  cards: readonly Card[],
  { threadIds }: CardsOverviewOrder,
): readonly Card[] {
  const places = new Map(threadIds.map((id, place) => [id, place]));
  const placeOf = (card: Card) => places.get(card.id) ?? -1;
  return cards.toSorted((a, b) => Number(b.isPinned) - Number(a.isPinned) || placeOf(a) - placeOf(b));
}

/** Pinned cards go to the front. A card that was pinned or unpinned finds its column anew. */
export function orderAfterPinning(order: CardsOverviewOrder, ids: readonly string[], isPinned: boolean) {
  const { stickyMasonryColumns } = orderWithout(order, ids);
  const threadIds = isPinned ? normalizeThreadIds([...ids, ...order.threadIds]) : order.threadIds;
  return { ...order, threadIds, stickyMasonryColumns };
}

/** Cards without a place come first and find their column anew. */
export function orderWithout(order: CardsOverviewOrder, ids: readonly string[]): CardsOverviewOrder {
  const threadIds = order.threadIds.filter((id) => !ids.includes(id));
  const columns = [...order.stickyMasonryColumns].filter(([id]) => !ids.includes(id));
  return { ...order, threadIds, stickyMasonryColumns: new Map(columns) };
}

export function isSameOrder(a: CardsOverviewOrder, b: CardsOverviewOrder): boolean {
  const textOf = (order: CardsOverviewOrder) => JSON.stringify([order.threadIds, [...order.stickyMasonryColumns]]);
  return textOf(a) === textOf(b);
}

function loadColumns(preferences: Preferences): ReadonlyMap<string, number> {
  return parseMasonryColumns(parseJson(preferences.getText(columnsKey)));
}
