import type { Browser, FileChooser, Page } from '@playwright/test';
import UPNG from 'upng-js';
import { Finger } from './Finger';
import { attached, pickFiles, takePhotos } from './photos';
import { filesWith, storedFiles } from './storedFiles';
import { expect, test } from './test';

test.use({ permissions: ['notifications'] });

const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).tap();
const openTab = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).tap();
const goBack = (page: Page) => page.getByRole('button', { name: 'Back', exact: true }).tap();

async function openManualBackup(page: Page): Promise<void> {
  await openTab(page, 'Settings');
  await tap(page, /^Backup & export/);
  await page.getByRole('tab', { name: 'Manual backup' }).tap();
}

/** A phone of somebody who has used the app: its first notes, with photos and backgrounds, and some of their own. */
async function startUsedPhone(browser: Browser): Promise<Page> {
  const page = await (await browser.newContext()).newPage();
  await page.goto('/');
  await openTab(page, 'Skip');
  const notes = page.getByRole('list', { name: 'Notes' }).getByRole('listitem');
  const finger = await Finger.on(page);
  await finger.press(notes.filter({ hasText: 'Tips & Tricks' }));
  await finger.move(-60, 0);
  await finger.lift();
  await notes.filter({ hasText: 'Tips & Tricks' }).getByRole('button', { name: 'Delete', exact: true }).tap();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).tap();
  await expect(notes).toHaveCount(4);

  await notes.filter({ hasText: 'Getting Started' }).getByRole('button').tap();
  await tap(page, /^Set item reminder: 1/);
  await openTab(page, '1 hr');
  await openTab(page, 'Save');
  await goBack(page);

  await openTab(page, 'Settings');
  await tap(page, /^Appearance/);
  await page.getByRole('radio', { name: 'Dark' }).tap();
  await goBack(page);
  return page;
}

/** How much of two pictures looks different, in thousandths. Small pictures and blurred edges never come out quite the same. */
function difference(one: Buffer, other: Buffer): number {
  const [values, others] = [one, other].map((png) => {
    return new Uint8Array(UPNG.toRGBA8(UPNG.decode(Uint8Array.from(png).buffer))[0] ?? []);
  });
  const different = values?.filter((value, index) => Math.abs(value - (others?.[index] ?? 0)) > 16).length ?? 0;
  return (1000 * different) / (values?.length || 1);
}

/** What the phone shows, screen by screen. */
async function* screens(page: Page): AsyncGenerator<string> {
  await openTab(page, 'Notes');
  yield 'the wall of notes';
  for (const note of ['Getting Started', 'Colors & backgrounds', 'Quotes & attachments']) {
    await page.getByRole('list', { name: 'Notes' }).getByRole('button', { name: note }).tap();
    yield note;
    await goBack(page);
  }
  await openTab(page, 'Chat');
  yield 'the chats';
  await openTab(page, 'Schedule');
  yield 'the schedule';
}

async function exportBackup(page: Page): Promise<string> {
  await openManualBackup(page);
  await tap(page, /^Export backup/);
  const download = page.waitForEvent('download');
  await openTab(page, 'Save locally');
  const path = await (await download).path();
  await page.goBack();
  return path;
}

async function beginImport(page: Page, backup: string): Promise<void> {
  await openManualBackup(page);
  const chooser = page.waitForEvent('filechooser');
  await tap(page, 'Restore backup');
  await (await chooser).setFiles(backup);
  await expect(page.getByRole('dialog', { name: 'Import this backup?' })).toContainText('4 notes');
  await tap(page, /^Overwrite import/);
}

test('a backup makes a new phone show what the old one showed, picture by picture', async ({ browser, phone }) => {
  const [old, { page }] = [await startUsedPhone(browser), phone];
  await beginImport(page, await exportBackup(old));
  await expect(page.getByRole('alertdialog')).toContainText('4 notes, 26 items, 0 templates');
  await openTab(page, 'OK');

  const oldScreens = screens(old);
  for await (const screen of screens(page)) {
    await oldScreens.next();
    await expect
      .poll(async () => difference(await page.screenshot(), await old.screenshot()), screen)
      .toBeLessThan(0.1);
  }
  await old.context().close();
});

test('a tab killed during a restore leaves what was there before, or the whole backup', async ({ browser, phone }) => {
  const old = await startUsedPhone(browser);
  const backup = await exportBackup(old); // It goes with its browser.
  await openTab(phone.page, 'New note');
  await phone.page.getByLabel('Title').fill('Mine');
  await goBack(phone.page); // Ends writing,
  await goBack(phone.page); // and leaves the note.
  for (const time of [0, 100]) {
    await beginImport(phone.page, backup);
    await phone.letWorkersRun(time);
    await phone.killTab();
    const page = await phone.openTab();
    const notes = page.getByRole('list', { name: 'Notes' }).getByRole('listitem');
    await expect(notes.first()).toBeVisible();
    const isRestored = !(await notes.first().textContent())?.includes('Mine');
    await expect(notes).toHaveCount(isRestored ? 4 : 1);
    await expect(page.locator('html')).toHaveCSS('color-scheme', isRestored ? 'dark' : 'light');
  }
  await old.context().close();
});

test('notes that were all deleted by mistake come back from a snapshot', async ({ browser }) => {
  const page = await startUsedPhone(browser);
  const notes = page.getByRole('list', { name: 'Notes' }).getByRole('listitem');
  await openTab(page, 'Settings');
  await tap(page, /^Local snapshots/);
  await openTab(page, 'Create now');
  await expect(page.getByRole('status')).toHaveText('Local snapshot created: 4 notes, 26 items');
  await page.goBack();

  expect(await filesWith(page, 'Getting Started')).not.toEqual([]);
  await openManualBackup(page);
  await tap(page, 'Clear all local data');
  await expect(page.getByRole('alertdialog')).toContainText('Local snapshots stay on this device.');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).tap();
  await openTab(page, 'OK');
  await page.goBack();
  await openTab(page, 'Notes');
  await expect(page.getByText('No notes yet')).toBeVisible();
  expect(await filesWith(page, 'Getting Started')).toEqual([]);

  await openTab(page, 'Settings');
  await tap(page, /^Local snapshots/);
  await tap(page, /^Restore snapshots/);
  await page.getByRole('button', { name: '4 notes · 26 items' }).first().tap();
  await page.addInitScript(() => {
    const request = navigator.locks.request.bind(navigator.locks);
    const requestAfterLook = async (...values: [string, LockOptions, LockGrantedCallback<void>]) => {
      await new Promise((resolve) => addEventListener('seen', resolve));
      return request(...values);
    };
    navigator.locks.request = requestAfterLook as typeof request;
  });
  const newPage = page.waitForEvent('domcontentloaded');
  await tap(page, /^Restore Replace.* Settings such as language and appearance are replaced, too/);
  await newPage;
  await expect(page.getByText('Restoring backup…')).toBeVisible(); // Not a page without notes.
  await page.evaluate(() => dispatchEvent(new Event('seen')));
  await expect(page.getByRole('alertdialog')).toContainText('Restored: 4 notes, 26 items, 0 templates.');
  await openTab(page, 'OK');
  await openTab(page, 'Notes'); // Counts although it comes right after the answer.
  await expect(notes).toHaveCount(4);
  await page.context().close();
});

test('the right snapshot, restored at once after a wrong one, brings its photos', async ({ phone: { page } }) => {
  await openTab(page, 'New note');
  await page.getByLabel('Title').fill('Trip');
  await goBack(page);
  await goBack(page);
  const createSnapshot = async () => {
    await openTab(page, 'Settings');
    await tap(page, /^Local snapshots/);
    await openTab(page, 'Create now');
    await expect(page.getByRole('status')).toContainText('Local snapshot created');
    await page.goBack();
    await openTab(page, 'Notes');
  };
  const openTrip = () => page.getByRole('list', { name: 'Notes' }).getByRole('button', { name: 'Trip' }).tap();
  await createSnapshot();
  await openTrip();
  await pickFiles(page, 'Photos', await takePhotos(page, 3));
  await expect.poll(() => storedFiles(page)).toBe(3);
  await goBack(page);
  await createSnapshot();

  for (const content of ['1 notes · 0 items', '1 notes · 3 items']) {
    await openTab(page, 'Settings');
    await tap(page, /^Local snapshots/);
    await tap(page, /^Restore snapshots/);
    await page.getByRole('button', { name: content }).first().tap();
    await tap(page, /^Restore Replace/);
    await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).tap();
  }
  await expect.poll(() => storedFiles(page)).toBe(3);
  await openTab(page, 'Notes');
  await openTrip();
  await expect(attached(page).locator('img')).toHaveCount(3);
});

test('on a full device, an emptied trash makes room at once, whatever snapshots had', async ({ phone }) => {
  const { page } = phone;
  const title = page.getByLabel('Title');
  const beginNote = async (name: string) => {
    await openTab(page, 'New note');
    await title.fill(name);
    await expect(page.getByRole('button', { name: 'Undo' })).toBeVisible(); // It moves the buttons beside it.
  };
  await beginNote('Film');
  await pickFiles(page, 'Photos', await takePhotos(page, 1));
  await expect.poll(() => storedFiles(page)).toBe(1);
  await page.reload();
  await openTab(page, 'Settings');
  await tap(page, /^Local snapshots/);
  await tap(page, 'Create now');
  await expect(page.getByRole('status')).toContainText('Local snapshot created: 1 notes, 1 items');
  await page.reload();

  const devTools = await phone.context.newCDPSession(page);
  const { usage = 0 } = await page.evaluate(() => navigator.storage.estimate());
  const quotaSize = usage + 5_000_000;
  await devTools.send('Storage.overrideQuotaForOrigin', { origin: new URL(page.url()).origin, quotaSize });
  await beginNote('Kept');
  const large = { name: 'film.bin', mimeType: 'application/octet-stream', buffer: Buffer.alloc(10_000_000) };
  await pickFiles(page, 'File', [large]);
  await expect(page.getByText('Your device is full.')).toBeVisible();
  await expect(async () => {
    if (await title.isVisible()) await goBack(page); // The first time may only end the writing.
    await expect(title).toBeHidden({ timeout: 2000 });
  }).toPass();

  const more = page.locator('[data-top]').getByRole('button', { name: 'More', exact: true });
  await tap(page, /^Film/);
  await expect(title).toBeVisible();
  await more.tap();
  await page.getByRole('menuitem', { name: 'Delete' }).tap();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).tap();
  await expect(title).toBeHidden();
  await more.tap();
  await page.getByRole('menuitem', { name: 'Trash' }).tap();
  await openTab(page, 'Empty trash');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Empty trash' }).tap();
  await expect.poll(() => storedFiles(page)).toBe(0);
});

test('merging a backup leaves what was written since, and says what a file is that is none', async ({ phone }) => {
  const { page } = phone;
  const title = page.getByLabel('Title');
  await openTab(page, 'New note');
  await title.fill('Of yesterday');
  await goBack(page);
  await goBack(page);
  const backup = await exportBackup(page);
  await openManualBackup(page);
  await expect(page.getByRole('dialog', { name: 'Backup & export' })).toContainText(/Last export\d\d:\d\d/);
  await page.goBack();
  await openTab(page, 'Notes');
  await page.getByRole('button', { name: 'Of yesterday' }).tap();
  await title.tap();
  await title.fill('Of today');
  await goBack(page);
  await goBack(page);

  await openManualBackup(page);
  const choose = async (file: Parameters<FileChooser['setFiles']>[0]) => {
    const chooser = page.waitForEvent('filechooser');
    await tap(page, 'Restore backup');
    await (await chooser).setFiles(file);
  };
  await choose({ name: 'cat.png', mimeType: 'image/png', buffer: Buffer.from([0x89, 0x50, 0x4e, 0x47, 0xff]) });
  await expect(page.getByRole('status')).toHaveText('This file is not a Corvelin backup');
  const threads = Array.from({ length: 10 }, (_, id) => ({ id: `${id}`, title: `Note ${id}` }));
  await choose({ name: 'ten.json', mimeType: 'application/json', buffer: Buffer.from(JSON.stringify({ threads })) });
  const preview = page.getByRole('dialog', { name: 'Import this backup?' });
  await expect(preview.getByRole('listitem').last()).toHaveText('... 4 more omitted');
  await page.goBack();
  await expect(preview).toHaveCount(0);
  await choose(backup);
  await tap(page, /^Merge import/);
  await expect(page.getByRole('alertdialog')).toContainText('Restored: 1 notes, 0 items, 0 templates.');
  await openTab(page, 'OK');
  await page.goBack();
  await openTab(page, 'Notes');
  await expect(page.getByRole('list', { name: 'Notes' }).getByRole('listitem')).toHaveText(/Of today/);
});

/** Runs in the page. The test tool cannot choose folders, so the app gets one of its own, for which the leave can end. */
function offerFolder(): void {
  const isLocked = () => localStorage.getItem('folder') === 'locked';
  const unlock = async () => {
    localStorage.removeItem('folder');
    return 'granted';
  };
  const showDirectoryPicker = async () => {
    return (await navigator.storage.getDirectory()).getDirectoryHandle('Documents', { create: true });
  };
  Object.assign(window, { showDirectoryPicker });
  Object.assign(FileSystemHandle.prototype, {
    queryPermission: async () => (isLocked() ? 'prompt' : 'granted'),
    requestPermission: unlock,
  });
}

test.describe('after a day', () => {
  test.use({ time: '2026-03-05T08:00+01:00' });

  test('an export folder that is out of reach is named until an export succeeds', async ({ phone }) => {
    const { page } = phone;
    await page.addInitScript(offerFolder);
    await page.reload();
    await openTab(page, 'New note');
    await page.getByLabel('Title').fill('Trip');
    await expect(async () => {
      const back = page.getByRole('button', { name: 'Back', exact: true });
      if (await back.isVisible()) await back.tap({ timeout: 500 }); // While something is typed, it only ends that.
      await expect(page.getByLabel('Title')).toHaveCount(0, { timeout: 1000 });
    }).toPass();
    await openTab(page, 'Settings');
    await tap(page, /^Backup & export/);
    await page.getByRole('switch', { name: 'Auto export' }).tap();
    await expect(page.getByRole('status')).toHaveText('Selected directory: Documents');
    await tap(page, 'Export now');
    await expect(page.getByRole('status')).toHaveText('Backup exported: 1 notes, 0 items');
    await page.goBack();

    await page.evaluate(() => localStorage.setItem('folder', 'locked'));
    await phone.letPass(25 * 3_600_000);
    await expect(page.getByRole('status')).toContainText('Failed to export to the directory');
    await expect(page.getByRole('button', { name: /^Backup & export Export failed/ })).toBeVisible();
    await openTab(page, 'View');
    const sheet = page.getByRole('dialog', { name: 'Backup & export' });
    await expect(sheet).toContainText('Export failed');
    await tap(page, 'Export now');
    await expect(sheet).toContainText(/Last export09:\d\d/);
    await expect(sheet).not.toContainText('Export failed');

    await tap(page, /^Backup files/);
    const files = page.getByRole('dialog', { name: 'Backup files' }).locator('[data-row]');
    const newest = files.filter({ hasText: '2026-03-06' });
    await expect(newest).toContainText('1 notes');
    await (await Finger.on(page)).carry(newest, 0); // Held and let go.
    await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).tap();
    await expect(newest).toHaveCount(0);
    await expect(files.first()).toContainText('2026-03-05');
  });
});
