import { expect, test, vi } from 'vitest';
import { isNearlyFull, noteFullDevice } from './freeSpace';

test('a device that was full has room again once something went, whatever the browser tells of', async () => {
  const gigabyte = 2 ** 30;
  let usage = 3 * gigabyte;
  vi.stubGlobal('navigator', { storage: { estimate: async () => ({ quota: 10 * gigabyte, usage }) } });
  expect(await isNearlyFull()).toBe(false);
  await noteFullDevice();
  expect(await isNearlyFull()).toBe(true);
  usage -= gigabyte;
  expect(await isNearlyFull()).toBe(false);
});
