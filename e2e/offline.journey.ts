import type { BrowserContext, Page } from '@playwright/test';
import { expect, test } from './test';
import { UpdatedHost } from './UpdatedHost';

test.use({ serviceWorkers: 'allow' });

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

test.describe('an update', () => {
  let host: UpdatedHost;
  let context: BrowserContext;
  test.beforeEach(async ({ browser }) => {
    host = await UpdatedHost.start();
    context = await browser.newContext({ baseURL: host.url });
  });
  test.afterEach(async () => {
    await context.close();
    await host.end();
  });

  async function openKeptApp(): Promise<Page> {
    const page = await context.newPage();
    await page.goto('/#empty');
    await page.evaluate(() => navigator.serviceWorker.ready);
    return page;
  }
  const mainScript = (page: Page) => page.locator('script[type=module]').getAttribute('src');
  const scripts = (page: Page) =>
    page.locator('script').evaluateAll((all) => all.map((one) => one.getAttribute('src')));
  const builds = (page: Page) => page.evaluate(() => caches.keys());

  async function waitForUpdate(page: Page): Promise<void> {
    const coming = async () => {
      const { installing, waiting } = await navigator.serviceWorker.ready;
      return (installing ?? waiting)?.state ?? 'nothing';
    };
    await expect.poll(() => page.evaluate(coming)).not.toBe('installing');
    // The older one gives way once it is idle, which the browser does not always notice under a test tool.
    const devTools = await context.newCDPSession(page);
    await devTools.send('ServiceWorker.enable');
    await devTools.send('ServiceWorker.stopAllWorkers');
    await expect.poll(() => page.evaluate(coming)).toBe('nothing');
  }

  test('leaves an open page the files of its build until it is closed', async () => {
    const page = await openKeptApp();
    const oldScript = (await mainScript(page)) ?? '';
    const oldScripts = await scripts(page);
    await host.update();

    const second = await context.newPage();
    await second.goto('/');
    // Asked for one that its own build has, the older service worker answers with that.
    expect((await scripts(second)).filter((path) => oldScripts.includes(path))).toEqual([]);
    await expect.poll(() => builds(second)).toHaveLength(2);
    const isServed = () => page.evaluate(async (path) => (await fetch(path)).ok, oldScript);
    expect(await isServed()).toBe(true);

    await page.close();
    await waitForUpdate(second);
    await expect
      .poll(async () => {
        await second.reload();
        return builds(second);
      })
      .toHaveLength(1);
  });

  test('shows itself only once it can, and then also without a network', async () => {
    const page = await openKeptApp();
    const oldScript = await mainScript(page);
    await host.update();
    const releaseFiles = host.holdFiles();
    await page.evaluate(async () => (await navigator.serviceWorker.ready).update());
    await page.reload();
    const newNote = page.getByRole('button', { name: 'New note' });
    await expect(newNote).toBeVisible();
    expect(await mainScript(page)).toBe(oldScript);

    releaseFiles();
    await waitForUpdate(page);
    await context.setOffline(true);
    await page.reload();
    await expect(newNote).toBeVisible();
    expect(await mainScript(page)).not.toBe(oldScript);
  });

  test('whose files were thrown away while they came in leaves the older build until it has them again', async () => {
    const page = await openKeptApp();
    const oldScript = await mainScript(page);
    const [oldBuild] = await builds(page);
    await host.update();
    const releaseFiles = host.holdFiles();
    await page.evaluate(async () => (await navigator.serviceWorker.ready).update());
    await expect.poll(() => builds(page)).toHaveLength(2);
    // As the scripts of earlier builds did whenever the app was opened meanwhile.
    await page.evaluate(async (kept) => {
      for (const name of await caches.keys()) if (name !== kept) await caches.delete(name);
    }, oldBuild);
    releaseFiles();
    await waitForUpdate(page);

    const newNote = page.getByRole('button', { name: 'New note' });
    await context.setOffline(true);
    await page.reload();
    await expect(newNote).toBeVisible();
    expect(await mainScript(page)).toBe(oldScript);

    await context.setOffline(false);
    await page.reload();
    await expect.poll(() => builds(page)).not.toContain(oldBuild);
    await context.setOffline(true);
    await page.reload();
    await expect(newNote).toBeVisible();
    expect(await mainScript(page)).not.toBe(oldScript);
  });
});

test.describe('before its files are kept', () => {
  test.use({ serviceWorkers: 'block' });

  test('without a network, a page that is not on the phone yet says what is missing, and opens later', async ({
    phone: { page, context },
  }) => {
    const openArchive = async () => {
      await page.getByRole('button', { name: 'More', exact: true }).tap();
      await page.getByRole('menuitem', { name: 'Archive' }).tap();
      await expect(page.locator('.popup-menu')).toHaveCount(0); // The next one has the same entries.
    };
    const files = '**/assets/menuPages-*';
    await context.route(files, (route) => route.abort());
    await openArchive();
    await expect(page.getByRole('status')).toHaveText('Network unreachable. Please verify the internet connection.');
    await context.unroute(files);
    await openArchive();
    await expect(page.getByRole('heading', { name: 'Archive', exact: true })).toBeVisible();
  });
});
