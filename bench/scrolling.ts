import type { BenchPhone } from './BenchPhone';
import type { Figure } from './Figure';

/** The longest that scrolling through all cards keeps the page from anything else. */
export async function scrolling(phone: BenchPhone): Promise<Figure> {
  const value = await phone.measure('/#empty', async (page) => {
    await page.getByText('Long card', { exact: true }).waitFor();
    await page.evaluate(async () => {
      await new Promise((resolve) => requestIdleCallback(resolve)); // What the start still does is another figure.
      Object.assign(window, { longest: 0 });
      new PerformanceObserver((list) => {
        const longest = Math.max(Reflect.get(window, 'longest'), ...list.getEntries().map((task) => task.duration));
        Object.assign(window, { longest });
      }).observe({ type: 'longtask' });
    });
    const devTools = await page.context().newCDPSession(page);
    for (let flick = 0; flick < 10; flick += 1) {
      await devTools.send('Input.synthesizeScrollGesture', { x: 190, y: 600, yDistance: -2500, speed: 4000 });
    }
    const newest = page.getByText('Long card', { exact: true });
    const isGone = (await newest.count()) === 0 || ((await newest.boundingBox())?.y ?? -1) < 0;
    if (!isGone) throw new Error('Nothing was scrolled.');
    return page.evaluate(() => Reflect.get(window, 'longest') as number);
  });
  return { name: 'longest task while scrolling 1,000 cards', unit: 'ms', value, bar: '50 ms; 0 is under it' };
}
