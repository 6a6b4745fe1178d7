import { startChat, write } from './conversation';
import { expect, test } from './test';

test.use({ time: '2026-03-30T23:58+02:00' });

const day = 24 * 60 * 60_000;

test('an app that stays open goes on to the new day at midnight', async ({ phone }) => {
  const { page } = phone;
  await page.getByRole('button', { name: 'New note' }).tap();
  await expect(page.getByRole('textbox', { name: 'Task' })).toBeFocused();
  await page.keyboard.type('Call the bakery');
  await page.goBack(); // Ends writing.
  await page.goBack();
  const note = page.locator('.sticky-tile');
  await expect(note).toContainText('23:58');
  await phone.letPass(3 * 60_000);
  await expect(note).toContainText('Yesterday');

  await page.getByRole('button', { name: 'Schedule', exact: true }).tap();
  const reminders = page.getByRole('region', { name: 'Reminders' });
  const today = reminders.getByRole('heading', { name: 'Today' });
  await expect(today).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Mar 2026' })).toBeVisible();
  await phone.letPass(day);
  await expect(page.getByRole('heading', { name: 'Apr 2026' })).toBeVisible();
  await expect(today).toBeVisible();

  await page.getByRole('button', { name: /Apr 9, 2026/ }).tap();
  const chosen = reminders.getByRole('heading', { name: 'Apr 9 Thu' });
  await expect(chosen).toBeVisible();
  await phone.letPass(day);
  await expect(page.getByRole('button', { name: /Apr 2, 2026/ }).first()).toHaveAttribute('aria-current', 'date');
  await expect(chosen).toBeVisible(); // Who looks at another day stays there.
});

test('an open note and an open chat tell yesterday from today after midnight', async ({ phone }) => {
  const { page } = phone;
  await page.getByRole('button', { name: 'New note' }).tap();
  await expect(page.getByRole('textbox', { name: 'Task' })).toBeFocused();
  await page.keyboard.type('Call the bakery');
  await page.getByRole('checkbox', { name: 'Call the bakery' }).tap();
  const done = page.locator('.completed-entry-time');
  await expect(done).toHaveText('23:58');
  await phone.letPass(3 * 60_000);
  await expect(done).toHaveText('Yesterday');
  await page.getByRole('button', { name: 'Back', exact: true }).tap();

  await startChat(page);
  await write(page, 'Good night');
  await page.getByRole('button', { name: 'Send' }).tap();
  const sent = page.locator('.chat-time-chip');
  await expect(sent).toHaveText('00:01');
  await phone.letPass(day);
  await expect(sent).toHaveText('Yesterday 00:01');
});
