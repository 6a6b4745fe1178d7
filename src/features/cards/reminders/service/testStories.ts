import { afterEach, beforeEach, expect, test } from 'vitest';
import { TestPhone } from './TestPhone';

/** What happens on a phone, and when it should have rung for what. */
type Story = readonly [name: string, rung: readonly string[], story: (phone: TestPhone) => Promise<unknown>];

/** Tests in Berlin, where summer time begins on 2026-03-29 and ends on 2026-10-25. Each begins with the app just opened. */
export function testStories(stories: readonly Story[]): void {
  const zoneBefore = process.env.TZ;
  beforeEach(() => {
    process.env.TZ = 'Europe/Berlin';
  });
  afterEach(() => {
    if (zoneBefore === undefined) delete process.env.TZ;
    else process.env.TZ = zoneBefore;
  });

  test.each(stories)('rings when it should, and opens the right item: %s', async (_, rung, story) => {
    const phone = await TestPhone.start('2026-03-05T08:00');
    await story(phone);
    expect(phone.rung).toEqual(rung);
  });
}
