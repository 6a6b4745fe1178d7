import { writeFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import type { BenchPhone } from './BenchPhone';
import { compare, type Figure } from './Figure';

/** The first contentful paint of a warm start, beside that of the same page as plain HTML. */
export async function firstPaint(phone: BenchPhone, folder: string): Promise<Figure> {
  const shell = await phone.measure('/#empty', async (page) => {
    await paintTime(page);
    await page.waitForFunction(() => navigator.serviceWorker.controller);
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

async function paintTime(page: Page): Promise<number> {
  const paint = await page.waitForFunction(() => {
    return performance.getEntriesByName('first-contentful-paint')[0]?.startTime;
  });
  return (await paint.jsonValue()) ?? Number.NaN;
}
