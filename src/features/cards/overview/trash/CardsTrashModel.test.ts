import { expect, test, vi } from 'vitest';
import { cardsBlobRelativePath, openTestCardStore } from '#features/cards/core';
import type { CardsOverviewServices } from '../state/CardsOverviewState';
import { CardsTrashModel } from './CardsTrashModel';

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
  const files = { remove: vi.fn(async () => {}), letGo: vi.fn(async () => {}) };
  const trash = new CardsTrashModel({ cards, files } as unknown as CardsOverviewServices);
  expect(await trash.deleteForEver([trip])).toBe(true);
  expect([files.remove.mock.calls, files.letGo.mock.calls]).toEqual(way === 'remove' ? [[[hash]], []] : [[], [[hash]]]);
});
