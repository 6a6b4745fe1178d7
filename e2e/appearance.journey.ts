import { expect, test } from './test';

test('a dark app in pink is dark and pink from the first painted frame', async ({ phone }) => {
  const { page } = phone;
  await page.getByRole('button', { name: 'Settings' }).tap();
  await page.getByRole('button', { name: /^Appearance/ }).tap();
  await page.getByRole('radio', { name: 'Dark' }).tap();
  await page.getByRole('radio', { name: 'Rose Pink' }).tap();
  const pink = 'light-dark(#F3A0B4,#F5BAC8)';
  await expect(page.locator('html')).toHaveCSS('--color-primary', pink);

  // The second tab never reads the settings: only what comes before the first paint can give it the colours.
  const second = await phone.openTab();
  await expect(second.getByRole('heading', { name: 'open in another tab' })).toBeVisible();
  await expect(second.locator('html')).toHaveCSS('color-scheme', 'dark');
  await expect(second.locator('html')).toHaveCSS('--color-primary', pink);
});
