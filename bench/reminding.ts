import type { BenchPhone } from './BenchPhone';
import type { Figure } from './Figure';
import { MainThread } from './MainThread';

/** The longest that many reminders keep a page from anything else after its start, until the icon has its number. */
export async function reminding(phone: BenchPhone): Promise<Figure> {
  await phone.atStart(() => {
    // Browsers without a window never grant it.
    Object.defineProperty(Notification, 'permission', { value: 'granted' });
    navigator.setAppBadge = async (count) => {
      document.documentElement.dataset.badge = `${count}`;
    };
  });
  // The first start after so many were set at once has the most to do.
  const value = await phone.measure('/', async (page, devTools) => {
    await page.locator('#app').getByText('Card 500', { exact: true }).waitFor();
    await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve)));
    const mainThread = await MainThread.watch(devTools, async () => {
      await page.waitForFunction(() => Number(document.documentElement.dataset.badge) > 0, null, { polling: 500 });
      await page.waitForTimeout(1000); // The calendar on the device follows.
    });
    return mainThread.longestTask;
  });
  return { name: 'longest task for 500 reminders at the start', unit: 'ms', value, bar: '50 ms' };
}
