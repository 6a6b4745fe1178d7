import { writeFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import type { BenchPhone } from './BenchPhone';
import { compare, type Figure } from './Figure';

/** The first contentful paint of a warm start, beside that of the same page as plain HTML. */
export async function firstPaint(phone: BenchPhone, folder: string): Promise<Figure> {
  const shell = await phone.measure('/', async (page) => {
    await paintTime(page);
    await page.evaluate(() => navigator.serviceWorker.ready);
    return page.content();
  });
  await writeFile(
    `${folder}/bench/shell.html`,
    shell.replace(/<script.*?<\/script>/gs, '').replace(/<link rel="modulepreload".*?>/g, ''),
  );
  const measure = (path: string) => () => phone.measure(path, paintTime);
  const times = await compare(9, measure('/'), measure('/bench/shell.html'));
  return { name: 'first contentful paint, warm start', unit: 'ms', ...times, bar: '× 1.5' };
}

function paintTime(page: Page): Promise<number> {
  return page.evaluate(() => {
    return new Promise<number>((resolve) => {
      new PerformanceObserver((list) => {
        for (const { name, startTime } of list.getEntries()) if (name === 'first-contentful-paint') resolve(startTime);
      }).observe({ type: 'paint', buffered: true });
    });
  });
}
