import { expect, test, vi } from 'vitest';
import { cardsBlobRelativePath, openTestCardStore } from '#features/cards/core';
import type { CardsOverviewServices } from '../state/CardsOverviewState';
import { CardsTrashModel } from './CardsTrashModel';

test('emptying the trash deletes what the user saw in it, but not what others put there or took out meanwhile', async () => {
  const { cards, store, changes } = await openTestCardStore();
  const [seen = '', restored = '', later = ''] = ['seen', 'restored', 'later'].map(
    (title) => store.createThread({ title }).id,
  );
  store.trashThreads([seen, restored]);
  const push = async () => {
    store.restoreThreads([restored]);
    store.trashThreads([later]);
    await expect.poll(() => trash.threads.value.some(({ id }) => id === later)).toBe(true);
    return true;
  };
  vi.stubGlobal('navigator', { storage: { estimate: async () => ({}) } });
  const [navigator, files] = [{ push }, { remove: async () => {} }];
  const trash = new CardsTrashModel({ cards, changes, files, navigator } as unknown as CardsOverviewServices);
  const stop = trash.follow();
  await expect.poll(() => trash.threads.value.length).toBe(2);
  await trash.empty();
  stop();
  expect(store.loadThreads().map(({ id }) => id)).toEqual([restored, later]);
});

test.each([
  ['stay while snapshots name them', 1e9, ['Home'], 'remove'],
  ['make room on a nearly full device', 1e6, ['Home'], 'letGo'],
  ['stay even there when only snapshots have notes now', 1e6, [], 'remove'],
] as const)('photos of notes that are deleted for ever %s', async (_, quota, others, way) => {
  vi.stubGlobal('navigator', { storage: { estimate: async () => ({ quota, usage: 0 }) } });
  const { cards } = await openTestCardStore();
  for (const title of others) await cards.createThread({ title });
  const hash = 'ab'.repeat(32);
  const chatSettings = { stickyBackgroundImagePath: cardsBlobRelativePath(hash) };
  const trip = await cards.createThread({ title: 'Trip', chatSettings });
  await cards.trashThreads([trip.id]);
  const files = { remove: vi.fn(async () => {}), letGo: vi.fn(async () => {}) };
  const trash = new CardsTrashModel({ cards, files } as unknown as CardsOverviewServices);
  expect(await trash.deleteForEver([trip])).toBe(true);
  expect([files.remove.mock.calls, files.letGo.mock.calls]).toEqual(way === 'remove' ? [[[hash]], []] : [[], [[hash]]]);
});
