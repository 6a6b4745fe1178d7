import type { Page } from '@playwright/test';

/** How long the page was kept from anything else, at most, while something was done; 0 is less than 50 ms. */
export async function longestTask(page: Page, work: () => Promise<void>): Promise<number> {
  await page.evaluate(async () => {
    await new Promise((resolve) => requestIdleCallback(resolve)); // What the start still does is another figure.
    Object.assign(window, { longest: 0 });
    new PerformanceObserver((list) => {
      const longest = Math.max(Reflect.get(window, 'longest'), ...list.getEntries().map((task) => task.duration));
      Object.assign(window, { longest });
    }).observe({ type: 'longtask' });
  });
  await work();
  return page.evaluate(() => Reflect.get(window, 'longest') as number);
}
