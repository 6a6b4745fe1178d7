import { expect, test } from './test';

test('the bars stand where they were before the notes are open', async ({ phone }) => {
  const { page } = phone;
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  const bar = page.locator('nav');
  const before = await bar.boundingBox();
  await expect.poll(() => page.evaluate(() => localStorage.getItem('first_frame_outline'))).toContain('Chat');
  await phone.context.addInitScript(() => {
    navigator.locks.request = () => new Promise(() => {}); // The notes never open.
  });
  await page.reload();
  await expect(page.locator('nav [aria-current]')).toHaveText('Chat');
  expect(await bar.boundingBox()).toEqual(before);
});

test('an action asked for outside the app opens its page, once, and Back leads to the notes', async ({ phone }) => {
  const { page } = phone;
  await page.goto('about:blank');
  await page.goto('/#new_note');
  await expect(page.getByRole('textbox', { name: 'Title' })).toHaveValue('Temporary chat');
  await page.goBack();
  await expect(page.getByText('Temporary chat')).toBeVisible();
  expect(new URL(page.url()).hash).toBe('');
});
