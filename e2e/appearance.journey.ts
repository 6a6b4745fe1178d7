import { expect, test } from './test';

test('a dark app in pink is dark and pink from the first painted frame', async ({ phone }) => {
  const { page } = phone;
  await page.getByRole('button', { name: 'Settings' }).tap();
  await page.getByRole('button', { name: /^Appearance/ }).tap();
  await page.getByRole('radio', { name: 'Dark' }).tap();
  await page.getByRole('radio', { name: 'Rose Pink' }).tap();
  await expect(page.locator('html')).toHaveCSS('--color-primary', '#F5BAC8');
  await page.evaluate(() => navigator.serviceWorker.ready);

  // The app's own code never runs: only what comes before the first paint can give the colours.
  await phone.context.route('/', async (route) => {
    const reply = await route.fetch();
    const html = (await reply.text()).replace(/<script type="module"[^>]*><\/script>/, '');
    await route.fulfill({ response: reply, body: html });
  });
  const second = await phone.openTab();
  await expect(second.locator('#app')).toBeEmpty();
  await expect(second.locator('html')).toHaveCSS('color-scheme', 'dark');
  await expect(second.locator('html')).toHaveCSS('--color-primary', '#F5BAC8');
});
