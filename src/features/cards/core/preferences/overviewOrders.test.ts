import { expect, test } from 'vitest';
import { inOverviewOrder } from './overviewOrders';

test('pinned cards stay in front, wherever their order has them', () => {
  const cards = [
    { id: 'a', isPinned: false },
    { id: 'b', isPinned: true },
  ];
  const order = { kind: 'sticky', threadIds: ['a', 'b'], stickyMasonryColumns: new Map() } as const;
  expect(inOverviewOrder(cards, order).map(({ id }) => id)).toEqual(['b', 'a']);
});
