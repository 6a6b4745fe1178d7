/*
 * Weighs what the page holds with many cards against few, once as a number of elements and once as
 * decoded pixels. Both figures hand compare one measurement for each phone, and both reach the
 * page through afterScrolling, so nothing is counted before the wall has moved. The phone with
 * more cards must come first.
 */
import type { Page } from '@playwright/test';
import { type BenchPhone, newestCard } from './BenchPhone';
import { compare, type Figure } from './Figure';

/** What the page holds with 1,000 cards after some scrolling, beside that with 100. */
export async function elements(many: BenchPhone, few: BenchPhone): Promise<Figure> {
  const count = (phone: BenchPhone) => () => afterScrolling(phone, (page) => page.locator('*').count());
  const counts = await compare(1, count(many), count(few));
  return { name: 'page elements with 1,000 cards, beside 100 cards', unit: '', ...counts, bar: '× 1.2' };
}

export async function pictures(many: BenchPhone, few: BenchPhone): Promise<Figure> {
  const measure = (phone: BenchPhone) => () => {
    return afterScrolling(phone, (page) => {
      return page.evaluate(() => {
        const sizes = [...document.images].map((image) => [image.currentSrc, image.naturalWidth * image.naturalHeight]);
        const pixels = new Map(sizes as [string, number][]); // The browser decodes a picture once.
        // Four bytes for each pixel, then KB: one picture of 512 × 512 gives 262,144 × 4 / 1024 =
        // 1,024. One that has not loaded has a natural size of 0 and adds nothing.
        return ([...pixels.values()].reduce((sum, count) => sum + count, 0) * 4) / 1024;
      });
    });
  };
  const sizes = await compare(1, measure(many), measure(few));
  return { name: 'decoded pictures with 1,000 cards, beside 100 cards', unit: 'KB', ...sizes, bar: '× 1.2' };
}

function afterScrolling<T>(phone: BenchPhone, count: (page: Page) => Promise<T>): Promise<T> {
  return phone.measure('/#empty', async (page, devTools) => {
    const newest = newestCard(page);
    await newest.waitFor();
    await devTools.send('Input.synthesizeScrollGesture', { x: 190, y: 600, yDistance: -4000, speed: 4000 });
    await page.waitForTimeout(500); // Tiles and pictures come a moment later.
    // It has to be gone from the document, not just from the screen, so this relies on the page
    // removing cards that are far away.
    if (await newest.count()) throw new Error('Nothing was scrolled.');
    return count(page);
  });
}
