import { Phone } from './Phone';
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

test('a browser that darkens pages leaves the light app as it is', async ({ phone, playwright }) => {
  const browser = await playwright.chromium.launch({ args: ['--blink-settings=forceDarkModeEnabled=true'] });
  const colorAtEdge = async ({ page }: Phone) => {
    await page.emulateMedia({ colorScheme: 'dark' }); // Browsers do it on dark phones.
    await expect(page.getByRole('button', { name: 'New note' })).toBeVisible();
    return page.screenshot({ clip: { x: 2, y: 200, width: 1, height: 1 } });
  };
  expect(await colorAtEdge(await Phone.start(browser))).toEqual(await colorAtEdge(phone));
  await browser.close();
});
