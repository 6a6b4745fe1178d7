import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RingingPhone } from './RingingPhone';

const zoneBefore = process.env.TZ;
beforeEach(() => {
  process.env.TZ = 'Europe/Berlin'; // Summer time begins on 2026-03-29 and ends on 2026-10-25.
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  if (zoneBefore === undefined) delete process.env.TZ;
  else process.env.TZ = zoneBefore;
});

type Story = (phone: RingingPhone) => Promise<unknown>;

/** Each begins at 08:00 on a Thursday with the app open. */
const stories: readonly (readonly [name: string, rung: readonly string[], story: Story])[] = [
  [
    'three at the same minute',
    ['03-05 09:00 Milk', '03-05 09:00 Bread', '03-05 09:00 Eggs'],
    async (phone) => {
      for (const name of ['Milk', 'Bread', 'Eggs']) await phone.remind(name, '2026-03-05T09:00');
      await phone.waitUntil('2026-03-05T10:00');
    },
  ],
  [
    'the app reloaded a second before',
    ['03-05 09:00 Milk'],
    async (phone) => {
      await phone.remind('Milk', '2026-03-05T09:00');
      await phone.waitUntil('2026-03-05T08:59:59');
      await phone.reopenAt('2026-03-05T08:59:59.500');
      await phone.waitUntil('2026-03-05T10:00');
      await phone.reopenAt('2026-03-05T10:01');
      await phone.waitUntil('2026-03-05T11:00');
    },
  ],
  [
    'the computer asleep across the time',
    ['03-05 12:01 Milk'],
    async (phone) => {
      await phone.remind('Milk', '2026-03-05T09:00');
      await phone.waitUntil('2026-03-05T08:30');
      phone.skipTo('2026-03-05T12:00');
      await phone.waitUntil('2026-03-05T14:00');
    },
  ],
];

test.each(stories)('rings once, when it should, and opens the right item: %s', async (_, rung, story) => {
  const phone = await RingingPhone.start('2026-03-05T08:00');
  await story(phone);
  phone.close();
  expect(phone.rung).toEqual(rung);
});
