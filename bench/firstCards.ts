import type { BenchPhone } from './BenchPhone';
import { compare, type Figure } from './Figure';

/** From the start of the page to the newest cards on the screen, beside a worker that only reads them. */
export async function firstCards(phone: BenchPhone): Promise<Figure> {
  await phone.atStart(noteFirstCards);
  const measureApp = () => {
    return phone.measure('/#empty', async (page) => {
      const millis = await page.waitForFunction(() => Reflect.get(window, 'firstCardsMillis') as number | undefined);
      return (await millis.jsonValue()) ?? Number.NaN;
    });
  };
  const times = await compare(9, measureApp, async () => (await phone.runWorker('readFirstCards')).millis);
  return { name: 'first screenful of 1,000 cards with 10,000 items', unit: 'ms', ...times, bar: '× 1.5' };
}

/** Runs in the page before the app. */
function noteFirstCards(): void {
  const observer = new MutationObserver(() => {
    if (!document.body?.textContent.includes('Long card')) return;
    observer.disconnect();
    const note = () => Object.assign(window, { firstCardsMillis: performance.now() });
    requestAnimationFrame(() => setTimeout(note)); // After the frame that shows them.
  });
  observer.observe(document, { childList: true, subtree: true });
}
