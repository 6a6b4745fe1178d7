import { keptCards } from './keptCards';
import { openNotesAfterWriting } from './openNotesAfterWriting';
import type { Phone } from './Phone';
import { expect, test } from './test';
import { list, textsOf } from './todoLists';

// A new note needs room before it can show what is typed for it.

const newNote = ({ page }: Phone) => page.getByRole('button', { name: 'New note' });
const todos = ({ page }: Phone) => textsOf(list(page, 'Todos'));
const refusal = ({ page }: Phone) => page.getByText('What you typed waits until there is room.');

test('what is typed for a new note on a full device waits until there is room', async ({ phone }) => {
  const { page } = phone;
  const setFull = await openFillable(phone);
  await setFull(true);
  await newNote(phone).tap();
  await page.keyboard.type('Bread on a full phone', { delay: 40 });
  await expect(refusal(phone)).toBeVisible();
  await expect(page.locator('textarea')).toHaveCount(0);
  await setFull(false);
  await newNote(phone).tap();
  await expect(page.getByRole('textbox', { name: 'Task' })).toHaveValue('Bread on a full phone');
});

test('what is typed for a new note is in one as soon as the user has made room elsewhere', async ({ phone }) => {
  const setFull = await openFillable(phone);
  await setFull(true);
  await newNote(phone).tap();
  await phone.page.keyboard.type('Bread');
  await expect(refusal(phone)).toBeVisible();
  await phone.leaveApp();
  await setFull(false);
  await phone.returnToApp();
  await expect(phone.page.locator('.sticky-tile')).toContainText('Bread');
  await newNote(phone).tap();
  await expect(phone.page.getByRole('textbox', { name: 'Task' })).toHaveValue('');
});

test('whoever taps "New note" again while they are still writing goes on there', async ({ phone }) => {
  const { page } = phone;
  const setFull = await openFillable(phone);
  await setFull(true);
  await newNote(phone).tap();
  await page.keyboard.type('Bread on');
  await expect(refusal(phone)).toBeVisible();
  await setFull(false);
  await page.keyboard.type(' a full');
  await newNote(phone).tap();
  await page.keyboard.type(' phone', { delay: 40 });
  await expect.poll(() => todos(phone)).toEqual(['Bread on a full phone']);
});

test('what waits stays when more is typed at the next start, before the notes are open', async ({ phone }) => {
  const { page } = phone;
  const setFull = await openFillable(phone);
  await setFull(true);
  await newNote(phone).tap();
  await page.keyboard.type('Bread');
  await expect(refusal(phone)).toBeVisible();
  await openNotesAfterWriting(phone);
  await page.reload();
  await newNote(phone).tap();
  await page.keyboard.type('Milk');
  await expect(refusal(phone)).toBeVisible();
  await expect(page.locator('textarea')).toHaveCount(0);
  await setFull(false);
  await newNote(phone).tap();
  await expect.poll(() => todos(phone)).toEqual(['Bread', 'Milk']);
});

test('notes that the browser clears away while they are open are stored anew, unless the user wanted it', async ({
  playwright,
}, info) => {
  // Elsewhere, what is cleared away cannot be read any more.
  const browser = await playwright.chromium.launchPersistentContext(info.outputPath('phone'));
  const page = await browser.newPage();
  await page.goto('/#empty');
  const devTools = await browser.newCDPSession(page);
  const clear = (storageTypes: string) =>
    devTools.send('Storage.clearDataForOrigin', { origin: new URL(page.url()).origin, storageTypes });
  const hasNotes = () =>
    page.evaluate(async () => {
      const root = await navigator.storage.getDirectory();
      return root.getDirectoryHandle('database').then(
        () => true,
        () => false,
      );
    });
  const write = async (text: string) => {
    await page.getByRole('button', { name: 'New note' }).tap();
    await page.getByLabel('Title').fill(text);
    await page.getByLabel('Title').blur();
    await page.getByRole('button', { name: 'Back', exact: true }).tap();
    await expect(page.getByLabel('Title')).toHaveCount(0);
  };
  await write('Milk');
  await clear('file_systems,indexeddb,cache_storage'); // As Chromium does by itself on a full disk.
  expect(await hasNotes()).toBe(false);
  await write('Bread');
  await expect.poll(hasNotes).toBe(true);
  await write('Eggs');
  await page.reload();
  await expect(page.locator('.sticky-tile')).toHaveText([/Eggs/, /Bread/, /Milk/]);

  await write('Tea');
  await clear('all');
  await keptCards(page); // The app looks for its files whenever the user leaves it,
  await write('Soap'); // and has looked before it stores this.
  expect(await hasNotes(), 'what the user cleared stays cleared').toBe(false);
  await browser.close();
});

/** Opens the app anew. The function that it gives fills the device or makes room, also for later starts. */
async function openFillable(phone: Phone): Promise<(isFull: boolean) => Promise<void>> {
  const { page, context } = phone;
  let isFullAtStart = false;
  await context.route(/storeWorker/, async (route) => {
    const response = await route.fetch();
    const body = `globalThis.isFull = ${isFullAtStart}; (${refuseWhileFull})(); ${await response.text()}`;
    await route.fulfill({ response, body });
  });
  await page.reload();
  await newNote(phone).waitFor();
  return async (isFull) => {
    isFullAtStart = isFull;
    const worker = page.workers().find((each) => each.url().includes('storeWorker'));
    await worker?.evaluate((value) => Object.assign(globalThis, { isFull: value }), isFull);
  };
}

/** Runs in the worker that has the database. */
function refuseWhileFull(): void {
  const { prototype } = Reflect.get(globalThis, 'FileSystemSyncAccessHandle');
  const { write } = prototype;
  prototype.write = function (...given: unknown[]) {
    if (Reflect.get(globalThis, 'isFull')) throw new DOMException('No room', 'QuotaExceededError');
    return Reflect.apply(write, this, given);
  };
}
