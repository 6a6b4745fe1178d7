import { type BenchPhone, newestCard } from './BenchPhone';
import type { Figure } from './Figure';
import { MainThread } from './MainThread';

/** The longest that a change keeps the page from anything else, until the widgets on the home screen can show it. */
export async function feedingWidgets(phone: BenchPhone): Promise<Figure> {
  const value = await phone.measure('/#empty', async (page, devTools) => {
    await page.evaluate(() => {
      let count = 0;
      new BroadcastChannel('home_widgets').onmessage = () => {
        document.documentElement.dataset.widgetUpdates = `${++count}`;
      };
    });
    const updates = () => page.evaluate(() => Number(document.documentElement.dataset.widgetUpdates));
    await newestCard(page).tap();
    await page.getByRole('textbox').nth(5).focus();
    await page.waitForTimeout(5000); // What a start brings with it is over.
    const before = await updates();
    await page.keyboard.type('now'); // It becomes a change only after a pause.
    const mainThread = await MainThread.watch(devTools, async () => {
      const isNewer = (count: number) => Number(document.documentElement.dataset.widgetUpdates) > count;
      await page.waitForFunction(isNewer, before, { polling: 500 });
    });
    return mainThread.longestTask;
  });
  return { name: 'longest task until widgets know of a change', unit: 'ms', value, bar: '50 ms' };
}
