import type { Locator, Page } from '@playwright/test';
import type { BenchPhone } from './BenchPhone';
import type { Figure } from './Figure';

const sentence = 'This sentence is written to see how fast letters appear. '.repeat(2);

/** How long a letter typed into a note of 500 items takes to the screen; 95 of 100 are faster. */
export async function typing(phone: BenchPhone): Promise<Figure> {
  const value = await keyDelay(phone, sentence, async (page) => {
    await page.getByText('Long card', { exact: true }).tap();
    return page.getByRole('textbox').nth(5);
  });
  return { name: 'a letter typed into a note of 500 items', unit: 'ms', value, bar: 'two frames, 33 ms' };
}

/** The same for a letter that narrows down what the wall shows. */
export async function searching(phone: BenchPhone): Promise<Figure> {
  const value = await keyDelay(phone, 'item 7 of card 77', async (page) => {
    await page.getByText('Long card', { exact: true }).waitFor();
    await page.getByRole('button', { name: 'More', exact: true }).tap();
    await page.getByRole('menuitem', { name: 'Search' }).tap();
    return page.getByRole('searchbox');
  });
  return { name: 'a letter typed into the search of 1,000 cards', unit: 'ms', value, bar: 'two frames, 33 ms' };
}

async function keyDelay(phone: BenchPhone, text: string, open: (page: Page) => Promise<Locator>): Promise<number> {
  await phone.atStart(noteKeyDelays);
  const delays = await phone.measure('/#empty', async (page) => {
    await (await open(page)).focus();
    await page.keyboard.type(text, { delay: 50 });
    return page.evaluate(() => Reflect.get(window, 'keyDelays') as readonly number[]);
  });
  return delays.toSorted((a, b) => a - b)[Math.floor(delays.length * 0.95)] ?? Number.NaN;
}

/** Runs in the page before the app. */
function noteKeyDelays(): void {
  const delays: number[] = [];
  Object.assign(window, { keyDelays: delays });
  const note = ({ timeStamp }: Event) => {
    requestAnimationFrame(() => setTimeout(() => delays.push(performance.now() - timeStamp))); // After the next frame.
  };
  addEventListener('input', note, { capture: true });
}
