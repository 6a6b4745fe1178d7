import { expect, test } from './test';

test.use({ time: '2026-03-30T23:58+02:00' });

test('an app that stays open goes on to the new day at midnight', async ({ phone }) => {
  const { page } = phone;
  const day = 24 * 60 * 60_000;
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
  const today = page.getByRole('heading', { name: 'Today' });
  await expect(today).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Mar 2026' })).toBeVisible();
  await phone.letPass(day);
  await expect(page.getByRole('heading', { name: 'Apr 2026' })).toBeVisible();
  await expect(today).toBeVisible();

  await page.getByRole('button', { name: /Apr 9, 2026/ }).tap();
  const chosen = page.getByRole('heading', { name: 'Apr 9 Thu' });
  await expect(chosen).toBeVisible();
  await phone.letPass(day);
  await expect(page.getByRole('button', { name: /Apr 2, 2026/ }).first()).toHaveAttribute('aria-current', 'date');
  await expect(chosen).toBeVisible(); // Who looks at another day stays there.
});
