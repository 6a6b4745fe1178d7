import { startChat } from './conversation';
import { pickFiles, takePhotos } from './photos';
import { expect, test } from './test';
import { untilStill } from './untilStill';

test('a picture for one side leaves that of the other as it is', async ({ phone }) => {
  const { page } = phone;
  const photos = await takePhotos(page, 2);
  await startChat(page);
  await page.getByRole('button', { name: 'Conversation settings' }).tap();
  await pickFiles(page, 'Upload image: Me', photos.slice(0, 1));
  await page.getByRole('button', { name: 'Cancel' }).tap();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  for (const [index, side, scope] of [
    [0, 'Them', 'Just this conversation'],
    [1, 'Me', 'Set as default'],
  ] as const) {
    await pickFiles(page, `Upload image: ${side}`, photos.slice(index, index + 1));
    const dialog = page.getByRole('alertdialog', { name: 'Adjust the avatar crop area' });
    const done = dialog.getByRole('button', { name: 'Done' });
    await done.waitFor();
    await untilStill(page);
    const [frame, button] = [await dialog.locator('canvas').boundingBox(), await done.boundingBox()];
    const endOf = (box: typeof frame) => (box?.x ?? 0) + (box?.width ?? 0);
    expect(endOf(frame), 'the picture ends where the buttons do').toBe(endOf(button));
    await done.tap();
    await page.getByRole('button', { name: scope }).tap();
    await expect(page.getByRole('button', { name: `Upload image: ${side}` }).locator('img')).toBeVisible();
  }
  await expect(page.getByRole('button', { name: 'Upload image: Them' }).locator('img')).toBeVisible();
});
