import type { BenchPhone } from './BenchPhone';
import type { Figure } from './Figure';

/** How long a letter typed into a note of 500 items takes to the screen; 95 of 100 are faster. */
export async function typing(phone: BenchPhone): Promise<Figure> {
  await phone.atStart(noteKeyDelays);
  const delays = await phone.measure('/#empty', async (page) => {
    await page.getByText('Long card', { exact: true }).tap();
    await page.getByRole('textbox').nth(5).focus();
    await page.keyboard.type('This sentence is written to see how fast letters appear. '.repeat(2), { delay: 50 });
    return page.evaluate(() => Reflect.get(window, 'keyDelays') as readonly number[]);
  });
  const value = delays.toSorted((a, b) => a - b)[Math.floor(delays.length * 0.95)] ?? Number.NaN;
  return { name: 'a letter typed into a note of 500 items', unit: 'ms', value, bar: 'two frames, 33 ms' };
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
