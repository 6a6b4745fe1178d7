import { Finger } from '../e2e/Finger';
import type { BenchPhone } from './BenchPhone';
import type { Figure } from './Figure';
import { longestTask } from './longestTask';

/** The longest that carrying one of all cards across the wall keeps the page from anything else. */
export async function dragging(phone: BenchPhone): Promise<Figure> {
  const value = await phone.measure('/#empty', async (page) => {
    const card = page.getByRole('listitem').filter({ hasText: 'Long card' });
    await card.waitFor();
    const finger = await Finger.on(page);
    const before = await card.boundingBox();
    const longest = await longestTask(page, async () => {
      await finger.press(card);
      await page.waitForTimeout(500); // Holding is time itself.
      await finger.move(180, 300, 30);
      await finger.move(-180, 0, 20);
      await finger.move(60, 200, 20); // To the lower edge, where the list scrolls along.
      await page.waitForTimeout(1000);
      await finger.lift();
      await page.waitForTimeout(500); // The new order is stored, and comes back.
    });
    const after = (await card.count()) ? await card.boundingBox() : null;
    if (after && before && Math.abs(after.y - before.y) < 100) throw new Error('Nothing was carried.');
    return longest;
  });
  return { name: 'longest task while carrying one of 1,000 cards', unit: 'ms', value, bar: '50 ms; 0 is under it' };
}
