import { expect, test, vi } from 'vitest';
import { isNearlyFull, noteFullDevice } from './freeSpace';

test.each([
  ['something went', -1],
  ['much more came, because the user had made room elsewhere', 1],
])('a device that was full has room again once %s, whatever the browser tells of', async (_, change) => {
  const gigabyte = 2 ** 30;
  let usage = 3 * gigabyte;
  vi.stubGlobal('navigator', { storage: { estimate: async () => ({ quota: 10 * gigabyte, usage }) } });
  await noteFullDevice();
  expect(await isNearlyFull()).toBe(true);
  usage += change * gigabyte;
  expect(await isNearlyFull()).toBe(false);
  usage = 10 * gigabyte;
  expect(await isNearlyFull()).toBe(true);
});
