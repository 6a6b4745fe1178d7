import { readFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';
import type { Page } from '@playwright/test';
import { type BenchPhone, newestCard } from './BenchPhone';
import type { Figure } from './Figure';

/** The scripts and styles that the first screen waits for, as they travel. SQLite is what a bare worker loads, too. */
export async function codeSize(phone: BenchPhone, folder: string): Promise<Figure> {
  const app = await phone.measure('about:blank', (page) => {
    return sizeOfFiles(page, folder, async () => {
      await page.goto('/#empty');
      await newestCard(page).waitFor();
    });
  });
  const sqlite = await phone.measure('about:blank', (page) => {
    return sizeOfFiles(page, folder, async () => {
      await Promise.all([page.waitForEvent('console'), page.goto('/bench/worker.html?readFirstCards')]);
    });
  });
  return {
    name: 'code before the first screen, without SQLite',
    unit: 'KB',
    value: (app - sqlite) / 1024,
    bar: '120 KB',
  };
}

async function sizeOfFiles(page: Page, folder: string, open: () => Promise<void>): Promise<number> {
  const names = new Set<string>();
  page.on('request', (request) => names.add(new URL(request.url()).pathname));
  await open();
  const files = [...names].filter((name) => /\.(js|css)$/.test(name));
  const sizes = files.map(async (name) => (await promisify(brotliCompress)(await readFile(folder + name))).length);
  return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);
}
