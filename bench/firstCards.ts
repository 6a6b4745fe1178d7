import type { BenchPhone } from './BenchPhone';
import { compare, type Figure } from './Figure';

/** From the start of the page to the newest cards on the screen, beside a worker that only reads them. */
export async function firstCards(phone: BenchPhone): Promise<Figure> {
  const times = await compareWithWorker(phone, 'shown');
  return { name: 'first screenful of 1,000 cards with 10,000 items', unit: 'ms', ...times, bar: '× 1.5' };
}

/** Until they follow a finger that has been pulling at the page from the start. */
export async function readyCards(phone: BenchPhone): Promise<Figure> {
  const times = await compareWithWorker(phone, 'moved');
  return { name: 'the same cards, following the finger', unit: 'ms', ...times, bar: '× 1.5' };
}

/** Until the app itself has taken them over. What was tapped before, it opens now. */
export async function answeringCards(phone: BenchPhone): Promise<Figure> {
  const times = await compareWithWorker(phone, 'answering');
  return { name: 'the same cards, opening at a tap', unit: 'ms', ...times, bar: '× 2' };
}

async function compareWithWorker(phone: BenchPhone, word: 'shown' | 'moved' | 'answering') {
  await phone.measure('/#empty', (page) => page.waitForTimeout(3000)); // The app keeps how it was left.
  await phone.atStart(logFirstCards);
  const measureApp = async () => Number(await phone.hear('/#empty', word, word === 'moved'));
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
    observer.observe(document, { childList: true, subtree: true, attributeFilter: ['aria-busy'] });
  };
  log('shown', '#app');
  log('answering', '#app:not([aria-busy])');
  addEventListener('scroll', () => console.log('moved', performance.now()), { capture: true, once: true });
}
