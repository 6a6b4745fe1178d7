/*
 * Damages the stored database in three ways and checks what the app says: a file that is no
 * database, one of a newer version, and one note with unreadable settings. Each test writes notes
 * through the app and lets the workers run before it calls changeDatabase. That leaves the page on
 * an icon, so a tab has to be opened again before the app can meet the damage.
 */
import { readFile } from 'node:fs/promises';
import { unzipSync } from 'fflate';
import type { Phone } from './Phone';
import { expect, test } from './test';

/**
 * The bytes before the content in each file. They stay untouched, and the places that `change`
 * gives are counted from their end.
 */
const headerLength = 4096;

/** Writes into the database while the app is closed; `change` gets its content and gives texts and their places. */
async function changeDatabase({ page }: Phone, change: (content: string) => [place: number, text: string][]) {
  await page.goto('/icons/app.svg'); // The same storage without the app.
  // The script goes to the page as text with the source of `change` inside, so `change` can use
  // nothing from outside itself. Decoding as latin1 gives one character for each byte, which makes
  // an index in the content a byte offset. Data is written as UTF-8, so only ASCII texts keep that
  // count.
  const changeFiles = () =>
    page.evaluate(`(async () => {
      const database = await (await navigator.storage.getDirectory()).getDirectoryHandle('database');
      for await (const file of (await database.getDirectoryHandle('.opaque')).values()) {
        const content = new TextDecoder('latin1').decode(await (await file.getFile()).slice(${headerLength}).arrayBuffer());
        const writable = await file.createWritable({ keepExistingData: true });
        if (content.startsWith('SQLite')) {
          for (const [place, data] of (${change})(content))
            await writable.write({ type: 'write', position: ${headerLength} + place, data });
        } else await writable.truncate(0); // The log would bring back what was there.
        await writable.close();
      }
    })()`);
  await expect(changeFiles).toPass(); // The app that was left lets go of its files a moment later.
}

test('notes that cannot be read are saved and given up only when the user wants that', async ({ phone }) => {
  let { page } = phone;
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByLabel('Title').fill('Precious');
  for (let times = 0; times < 2; times++) await page.getByRole('button', { name: 'Back', exact: true }).tap();
  await page.getByRole('button', { name: 'Settings', exact: true }).tap();
  await page.getByRole('button', { name: /^Local snapshots/ }).tap();
  await page.getByRole('button', { name: 'Create now' }).tap();
  await expect(page.getByText('Local snapshot created: 1 note')).toBeVisible();
  await phone.letWorkersRun(1500);
  // Overwrites the signature with which an SQLite file begins, so it no longer counts as a
  // database.
  await changeDatabase(phone, () => [[0, 'not a database any more']]);
  await phone.killTab();
  page = await phone.openTab();
  // Listens before the tap, so that a quick download is not missed.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Save a copy' }).tap();
  expect((await download).suggestedFilename()).toBe('corvelin_notes.zip');
  const copy = await readFile(await (await download).path());
  // The copy holds the damaged bytes as they are: the first 14 characters of the text written
  // above. A missing entry becomes an empty text and fails the comparison.
  expect(String(Buffer.from(unzipSync(copy)['cards_v1.sqlite'] ?? [])).slice(0, 14)).toBe('not a database');

  // Expected three times: on the page, in the question before deleting, and once more afterwards.
  const wayBack = 'Restore one under Settings → Local snapshots.';
  await expect(page.getByRole('main')).toContainText(wayBack);
  const startAfresh = page.getByRole('main').getByRole('button', { name: 'Start afresh' });
  await startAfresh.tap();
  await page.getByRole('button', { name: 'Cancel' }).tap();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await page.getByRole('button', { name: 'Reload' }).tap(); // Nothing was deleted yet.
  await startAfresh.tap();
  await expect(page.getByRole('alertdialog')).toContainText(wayBack);
  await page.getByRole('alertdialog').getByRole('button', { name: 'Start afresh' }).tap();
  await page.getByRole('button', { name: 'Skip' }).tap();
  await expect(page.getByRole('alertdialog')).toContainText(wayBack);
});

test('notes of a newer version say so, and can be saved', async ({ phone }) => {
  await phone.page.getByRole('button', { name: 'New note' }).tap();
  await phone.page.getByLabel('Title').fill('Of tomorrow');
  await phone.letWorkersRun(1500);
  // Place 60 of an SQLite header holds the user version as four bytes, highest first, so these
  // read 25. In the stored table definitions the column 'content' becomes 'phrases', which also
  // has seven letters, so nothing after it moves.
  await changeDatabase(phone, (content) => [
    [60, '\0\0\0\x19'], // Its version.
    ...[...content.matchAll(/content TEXT NOT NULL/g)].map(({ index }): [number, string] => [index, 'phrases']),
  ]);
  const page = await phone.openTab();
  await expect(page.getByText('A newer version of Corvelin wrote these notes.')).toBeVisible();
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Save a copy' }).tap();
  expect((await download).suggestedFilename()).toBe('corvelin_notes.zip');
  await expect(page.getByRole('button', { name: 'Start afresh' })).toHaveCount(0);
});

test('a note that cannot be read is missing from lists and snapshots, and both say so', async ({ phone }) => {
  for (const title of ['Odd', 'Sound']) {
    await phone.page.getByRole('button', { name: 'New note' }).tap();
    await phone.page.getByLabel('Title').fill(title);
    for (let times = 0; times < 2; times++) await phone.page.getByRole('button', { name: 'Back', exact: true }).tap();
    // The note has to be closed before the next round looks for 'New note'.
    await expect(phone.page.getByLabel('Title')).toHaveCount(0);
  }
  await phone.letWorkersRun(1500);
  // Its settings are no JSON any more.
  await changeDatabase(phone, (content) =>
    [...content.matchAll(/Odd(?!")[^{]{0,200}(?={)/g)].map(({ index, 0: before }) => [index + before.length, '?']),
  );
  const page = await phone.openTab();
  await expect(page.getByText('Sound')).toBeVisible();
  const missing = 'Notes and entries that cannot be read: 1';
  await expect(page.getByText(missing)).toBeVisible();
  await page.getByText('Sound').tap();
  await expect(page.getByText(missing)).toHaveCount(0, { timeout: 5000 }); // Before its time: it is not over the note.
  await page.reload();
  await page.getByRole('button', { name: 'View', exact: true }).tap();
  await page.getByRole('button', { name: 'Create now' }).tap();
  // Two notes were written, but the snapshot counts only the readable one and names the other as
  // missing.
  await expect(page.getByText(`Local snapshot created: 1 note, 0 items · ${missing}`)).toBeVisible();
});
