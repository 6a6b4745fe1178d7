import type { Locator, Page } from '@playwright/test';
import { type BenchPhone, newestCard } from './BenchPhone';
import { type Figure, middleOf } from './Figure';
import { MainThread } from './MainThread';

/** What a letter typed into a note of 500 items needs to be on the screen; 95 of 100 need less. */
export async function typing(phone: BenchPhone): Promise<Figure> {
  const value = await workOfLetter(phone, 'See how fast letters appear.', async (page) => {
    await newestCard(page).tap();
    return page.getByRole('textbox').nth(5);
  });
  return { name: 'a letter typed into a note of 500 items', unit: 'ms', value, bar: 'two frames, 33 ms' };
}

/** The same for a letter that narrows down what the wall shows. */
export async function searching(phone: BenchPhone): Promise<Figure> {
  const value = await workOfLetter(phone, 'item 7 of card 77', async (page) => {
    await newestCard(page).waitFor();
    await page.getByRole('button', { name: 'More', exact: true }).tap();
    await page.getByRole('menuitem', { name: 'Search' }).tap();
    return page.getByRole('searchbox');
  });
  return { name: 'a letter typed into the search of 1,000 cards', unit: 'ms', value, bar: 'two frames, 33 ms' };
}

function workOfLetter(phone: BenchPhone, text: string, open: (page: Page) => Promise<Locator>): Promise<number> {
  return middleOf(3, () => {
    return phone.measure('/#empty', async (page, devTools) => {
      await (await open(page)).focus();
      const mainThread = await MainThread.watch(devTools, async () => {
        await page.keyboard.type(text, { delay: 60 });
        await page.waitForTimeout(300); // The last letter needs a frame, too.
      });
      const letters = mainThread.untilFrame('keydown');
      if (letters.length !== text.length) throw new Error(`${letters.length} of ${text.length} letters were typed.`);
      return letters.toSorted((a, b) => a - b)[Math.floor(letters.length * 0.95)] ?? Number.NaN;
    });
  });
}
