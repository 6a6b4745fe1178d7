import { type BenchPhone, newestCard } from './BenchPhone';
import { type Figure, middleOf } from './Figure';
import { MainThread } from './MainThread';

/** The longest that flicking through all cards keeps the page from anything else. */
export async function scrolling(phone: BenchPhone): Promise<Figure> {
  const measure = () => {
    return phone.measure('/#empty', async (page, devTools) => {
      const newest = newestCard(page);
      await newest.waitFor();
      const mainThread = await MainThread.watch(devTools, async () => {
        for (let flick = 0; flick < 4; flick += 1) {
          await devTools.send('Input.synthesizeScrollGesture', { x: 190, y: 600, yDistance: -2500, speed: 4000 });
        }
      });
      const isGone = (await newest.count()) === 0 || ((await newest.boundingBox())?.y ?? -1) < 0;
      if (!isGone) throw new Error('Nothing was scrolled.');
      return mainThread.longestTask;
    });
  };
  return {
    name: 'longest task while scrolling 1,000 cards',
    unit: 'ms',
    value: await middleOf(3, measure),
    bar: '50 ms',
  };
}
