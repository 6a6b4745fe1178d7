import { writeFile } from 'node:fs/promises';
import type { BenchPhone } from './BenchPhone';
import { compare, type Figure } from './Figure';

/** The first contentful paint of a warm start, beside that of the same page as plain HTML. */
export async function firstPaint(phone: BenchPhone, folder: string): Promise<Figure> {
  const shell = await phone.measure('/#empty', async (page) => {
    await page.waitForFunction(() => navigator.serviceWorker.controller);
    return page.content();
  });
  await writeFile(
    `${folder}/bench/shell.html`,
    shell.replace(/<script.*?<\/script>/gs, '').replace(/<link rel="modulepreload".*?>/g, ''),
  );
  await phone.atStart(logFirstPaint);
  const measure = (path: string) => async () => Number(await phone.hear(path, 'paint'));
  const times = await compare(5, measure('/'), measure('/bench/shell.html'));
  return { name: 'first contentful paint, warm start', unit: 'ms', ...times, bar: '× 1.5' };
}

/** Runs in the page before the app. */
function logFirstPaint(): void {
  new PerformanceObserver((list) => {
    for (const { startTime } of list.getEntriesByName('first-contentful-paint')) console.log('paint', startTime);
  }).observe({ type: 'paint' });
}
