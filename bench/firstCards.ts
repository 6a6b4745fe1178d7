import type { BenchPhone } from './BenchPhone';
import { compare, type Figure } from './Figure';

/** From the start of the page to the newest cards on the screen, beside a worker that only reads them. */
export async function firstCards(phone: BenchPhone): Promise<Figure> {
  const times = await compareWithWorker(phone, 'shown');
  return { name: 'first screenful of 1,000 cards with 10,000 items', unit: 'ms', ...times, bar: '× 1.5' };
}

/** Until the app itself shows them: what is on the screen before is how they were left, and does not answer yet. */
export async function readyCards(phone: BenchPhone): Promise<Figure> {
  const times = await compareWithWorker(phone, 'ready');
  return { name: 'the same cards, ready for the finger', unit: 'ms', ...times, bar: '× 1.5' };
}

async function compareWithWorker(phone: BenchPhone, word: 'shown' | 'ready') {
  await phone.measure('/#empty', (page) => page.waitForTimeout(3000)); // The app keeps how it was left.
  await phone.atStart(logFirstCards);
  const measureApp = async () => Number(await phone.hear('/#empty', word));
  const measureWorker = async () => Number(await phone.hear('/bench/worker.html?readFirstCards', 'millis'));
  return compare(5, measureApp, measureWorker);
}

/** Runs in the page before the app. */
function logFirstCards(): void {
  const log = (word: string, place: string) => {
    const observer = new MutationObserver(() => {
      if (!document.querySelector(place)?.textContent.includes('Long card')) return;
      observer.disconnect();
      requestAnimationFrame(() => setTimeout(() => console.log(word, performance.now()))); // After their frame.
    });
    observer.observe(document, { childList: true, subtree: true });
  };
  log('shown', 'body');
  log('ready', '#app');
}
