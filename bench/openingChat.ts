import type { Page } from '@playwright/test';
import type { BenchPhone } from './BenchPhone';
import { compare, type Figure } from './Figure';

/** From the tap on a chat of 20,000 messages to its newest one on the screen, beside a chat of 20. */
export function openingChat(phone: BenchPhone): Promise<Figure> {
  return phone.measure('/#empty', async (page) => {
    await page.getByRole('button', { name: 'Chat', exact: true }).tap();
    await page.getByRole('button', { name: /^Long chat Item 1 / }).waitFor({ state: 'hidden' }); // The wall fades out.
    await page.getByText('Long chat', { exact: true }).waitFor();
    await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve)));
    await open(page, 'Short chat'); // The first one fetches the code of the page.
    const times = await compare(
      7,
      () => open(page, 'Long chat'),
      () => open(page, 'Short chat'),
    );
    return { name: 'opening a chat of 20,000 messages', unit: 'ms', ...times, bar: '× 1.5 of a chat of 20' };
  });
}

async function open(page: Page, title: string): Promise<number> {
  await page.evaluate(noteOpening);
  await page.getByRole('button', { name: new RegExp(`^${title}`) }).tap();
  const millis = await page.waitForFunction(() => Reflect.get(window, 'openingMillis') as number | undefined);
  await page.getByRole('button', { name: 'Back' }).tap();
  await page.getByRole('button', { name: 'Back' }).waitFor({ state: 'detached' });
  return (await millis.jsonValue()) ?? Number.NaN;
}

/** Runs in the page. */
function noteOpening(): void {
  Object.assign(window, { openingMillis: undefined });
  let tappedAt = 0;
  addEventListener('click', ({ timeStamp }) => (tappedAt = timeStamp), { capture: true, once: true });
  const observer = new MutationObserver(() => {
    if (!document.querySelector('[data-message]')) return;
    observer.disconnect();
    const note = () => Object.assign(window, { openingMillis: performance.now() - tappedAt });
    requestAnimationFrame(() => setTimeout(note)); // After the frame that shows them.
  });
  observer.observe(document, { childList: true, subtree: true });
}
