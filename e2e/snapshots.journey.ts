import { goBack, openManualBackup, openTab, startUsedPhone, tap } from './backupSteps';
import { attached, pickFiles, takePhotos } from './photos';
import { filesWith, storedFiles } from './storedFiles';
import { expect, test } from './test';

test.use({ permissions: ['notifications'] });

test('notes that were all deleted by mistake come back from a snapshot', async ({ askableBrowser }) => {
  const page = await startUsedPhone(await askableBrowser());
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

  for (const content of ['1 note · 0 items', '1 note · 3 items']) {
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

test('on a full device, a film goes in again after its note was deleted for ever, and snapshots keep the text', async ({
  phone,
}) => {
  const { page } = phone;
  const title = page.getByLabel('Title');
  const addFilm = async (name: string) => {
    await openTab(page, 'New note');
    await title.fill(name);
    await expect(page.getByRole('button', { name: 'Undo' })).toBeVisible(); // It moves the buttons beside it.
    const content = { mimeType: 'application/octet-stream', buffer: Buffer.alloc(10_000_000, 1) };
    await pickFiles(page, 'File', [{ name: 'film.bin', ...content }]);
  };
  const leaveNote = () =>
    expect(async () => {
      if (await title.isVisible()) await goBack(page); // The first time may only end the writing.
      await expect(title).toBeHidden({ timeout: 2000 });
    }).toPass();
  await addFilm('Holiday');
  await expect.poll(() => storedFiles(page)).toBe(1);
  await leaveNote();
  await openTab(page, 'Settings');
  await tap(page, /^Local snapshots/);
  await openTab(page, 'Create now');
  await expect(page.getByRole('status')).toContainText('Local snapshot created: 1 note, 1 item');
  await page.goBack();
  await openTab(page, 'Notes');

  const devTools = await phone.context.newCDPSession(page);
  const { usage = 0 } = await page.evaluate(() => navigator.storage.estimate());
  const quotaSize = usage + 5_000_000;
  await devTools.send('Storage.overrideQuotaForOrigin', { origin: new URL(page.url()).origin, quotaSize });
  await addFilm('Refused');
  await expect(page.getByText('Your device is full.')).toBeVisible();
  await leaveNote();

  const more = page.locator('[data-top]').getByRole('button', { name: 'More', exact: true });
  await tap(page, /^Holiday/);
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
  await goBack(page);

  await openTab(page, 'Settings');
  await tap(page, /^Local snapshots/);
  await tap(page, /^Restore snapshots/);
  await page.getByRole('button', { name: '1 note · 1 item' }).first().tap();
  await tap(page, /^Restore Replace/);
  await expect(page.getByRole('alertdialog')).toContainText('Photos and files that are not on this device: 1');
  await openTab(page, 'OK');
  await openTab(page, 'Notes');
  await expect(page.getByRole('button', { name: /^Holiday/ })).toBeVisible();
  await addFilm('Again');
  await expect.poll(() => storedFiles(page)).toBe(1);
});
