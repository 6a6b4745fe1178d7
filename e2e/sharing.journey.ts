import { expect, test } from './test';

test("an entry's text goes to another app", async ({ phone }) => {
  const { page } = phone;
  await page.evaluate(() => {
    const share = async ({ text }: ShareData) => void Object.assign(window, { sharedText: text });
    Object.assign(navigator, { share, canShare: () => true });
  });
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByRole('button', { name: 'Add idea' }).tap();
  await page.keyboard.type('Meet at noon');
  await page.getByRole('button', { name: 'More: Meet at noon' }).tap();
  await page.getByRole('button', { name: 'Share' }).tap();
  await expect.poll(() => page.evaluate(() => Reflect.get(window, 'sharedText'))).toBe('Meet at noon');
});
