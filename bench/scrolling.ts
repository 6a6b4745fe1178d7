import type { BenchPhone } from './BenchPhone';
import type { Figure } from './Figure';
import { longestTask } from './longestTask';

/** The longest that scrolling through all cards keeps the page from anything else. */
export async function scrolling(phone: BenchPhone): Promise<Figure> {
  const value = await phone.measure('/#empty', async (page) => {
    const newest = page.getByText('Long card', { exact: true });
    await newest.waitFor();
    const devTools = await page.context().newCDPSession(page);
    const longest = await longestTask(page, async () => {
      for (let flick = 0; flick < 10; flick += 1) {
        await devTools.send('Input.synthesizeScrollGesture', { x: 190, y: 600, yDistance: -2500, speed: 4000 });
      }
    });
    const isGone = (await newest.count()) === 0 || ((await newest.boundingBox())?.y ?? -1) < 0;
    if (!isGone) throw new Error('Nothing was scrolled.');
    return longest;
  });
  return { name: 'longest task while scrolling 1,000 cards', unit: 'ms', value, bar: '50 ms; 0 is under it' };
}
