import { expect, test } from 'vitest';
import { openTestCardStore } from '../testing/openTestCardStore';

const dayMillis = 24 * 60 * 60 * 1000;

test.each<[string, readonly number[], readonly boolean[]]>([
  ['deleted with the clock a year behind, gets a week', [365, 1, 5, 1, 1], [true, true, true, false, false]],
  ['survives one start 40 days ahead', [40, -40, 6, 6, 6, 6, 5, 2], [true, true, true, true, true, true, true, false]],
  ['survives two of them', [40, -40, 50, -50, 1], [true, true, true, true, true]],
  ['also goes when the app is seldom opened', [9, 9, 9, 9, 9], [true, true, true, true, false]],
  ['stays a week longer, not forty days, after a clock far ahead', [71, -40, 6, 1], [true, true, true, false]],
])('a card in the trash %s', async (_, daysBetweenStarts, isThere) => {
  const { store, clock } = await openTestCardStore();
  const { id } = store.createThread({ title: 'old' });
  store.purgeExpiredTrash();
  store.trashThreads([id]);
  const seen = daysBetweenStarts.map((days) => {
    clock.advance(days * dayMillis);
    store.purgeExpiredTrash();
    return store.loadThread(id) !== null;
  });
  expect(seen).toEqual(isThere);
});
