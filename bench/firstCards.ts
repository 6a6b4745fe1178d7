import type { BenchPhone } from './BenchPhone';
import { compare, type Figure } from './Figure';

/** From the start of the page to the newest cards on the screen, beside a worker that only reads them. */
export async function firstCards(phone: BenchPhone): Promise<Figure> {
  await phone.measure('/#empty', (page) => page.waitForTimeout(3000)); // The app keeps what it measures of the cards.
  await phone.atStart(logFirstCards);
  const measureApp = async () => Number(await phone.hear('/#empty', 'cards'));
  const measureWorker = async () => Number(await phone.hear('/bench/worker.html?readFirstCards', 'millis'));
  const times = await compare(5, measureApp, measureWorker);
  return { name: 'first screenful of 1,000 cards with 10,000 items', unit: 'ms', ...times, bar: '× 1.5' };
}

/** Runs in the page before the app. */
function logFirstCards(): void {
  const observer = new MutationObserver(() => {
    if (!document.body?.textContent.includes('Long card')) return;
    observer.disconnect();
    requestAnimationFrame(() => setTimeout(() => console.log('cards', performance.now()))); // After their frame.
  });
  observer.observe(document, { childList: true, subtree: true });
}
