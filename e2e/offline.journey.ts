import { cp, mkdtemp, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startHost } from '../host/startHost';
import { expect, test } from './test';

test('after the first visit the app opens without a network', async ({ phone }) => {
  await phone.goOffline();
  await phone.killTab();
  const page = await phone.openTab();
  await expect(page.getByRole('button', { name: 'New note' })).toBeVisible();
});

test('the app carries the licence notices of its parts, those of its workers and pictures too', async ({ phone }) => {
  const notices = await phone.page.evaluate(async () => (await fetch('/licenses.txt')).text());
  for (const part of ['preact', '@sqlite.org/sqlite-wasm', '@iconify-json/ic', 'emojibase-data']) {
    expect(notices).toMatch(new RegExp(`^${part} \\d`, 'm'));
  }
  expect(notices).toContain('THE SOFTWARE IS PROVIDED "AS IS"');
});

test('a page of an older build keeps its files until it is closed', async ({ browser }) => {
  const folder = await mkdtemp(join(tmpdir(), 'builds-'));
  await cp('dist/app', folder, { recursive: true });
  const host = await startHost({ folder, port: 0 });
  const context = await browser.newContext({ baseURL: host.url });
  try {
    const page = await context.newPage();
    await page.goto('/');
    await page.evaluate(() => navigator.serviceWorker.ready);
    const oldScript = await mainScript(page);
    await renameMainScript(folder);

    const second = await context.newPage();
    await second.goto('/');
    expect(await mainScript(second)).not.toBe(oldScript);
    const builds = () => second.evaluate(() => caches.keys());
    await expect.poll(builds).toHaveLength(2);
    const isServed = () => page.evaluate(async (path) => (await fetch(path)).ok, oldScript);
    expect(await isServed()).toBe(true);

    await page.close();
    await expect
      .poll(async () => {
        await second.reload();
        return builds();
      })
      .toHaveLength(1);
  } finally {
    await context.close();
    await host.close();
    await rm(folder, { recursive: true });
  }
});

function mainScript(page: { evaluate<T>(work: () => T): Promise<T> }): Promise<string> {
  return page.evaluate(() => document.querySelector<HTMLScriptElement>('script[type=module]')?.src ?? '');
}

/** Does to a built app what a change of its code does. */
async function renameMainScript(folder: string): Promise<void> {
  const names = await readdir(join(folder, 'assets'));
  const old = names.find((name) => /^index-.*\.js$/.test(name)) ?? '';
  await rename(join(folder, 'assets', old), join(folder, 'assets/index-newer.js'));
  for (const name of ['index.html', 'serviceWorker.js']) {
    const text = await readFile(join(folder, name), 'utf8');
    await rm(join(folder, `${name}.br`), { force: true });
    await writeFile(join(folder, name), text.replaceAll(old, 'index-newer.js').replace('"build-', '"build-newer-'));
  }
}
