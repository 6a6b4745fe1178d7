/*
 * Ends the app while its camera holds something that no note has yet, and checks that a note has
 * it afterwards. Each pair in the loop becomes one test: its words go into the title, its function
 * does the steps in the camera.
 */
import type { Page } from '@playwright/test';
import { Finger } from './Finger';
import { attached } from './photos';
import { storedFiles } from './storedFiles';
import { expect, test } from './test';

test.use({ permissions: ['camera', 'microphone'] });

/**
 * Matches only while the button is enabled, so a tap waits until then.
 */
const shutter = (page: Page) => page.getByRole('button', { name: /Take photo/, disabled: false });

for (const [what, take] of [
  [
    'photo that was looked at',
    async (page) => {
      await shutter(page).tap();
      await page.getByRole('button', { name: 'Retake' }).tap(); // That one is not wanted.
      await shutter(page).tap();
      await page.getByRole('button', { name: 'Use photo' }).waitFor();
    },
  ],
  [
    'video that was being filmed',
    async (page) => {
      // No release follows, so the finger is still down when the tab ends.
      await (await Finger.on(page)).press(shutter(page));
      await expect(page.getByRole('timer')).toHaveText('0:03');
    },
  ],
] satisfies [string, (page: Page) => Promise<void>][]) {
  test(`a ${what} when the app was ended is in a note`, async ({ phone }) => {
    await phone.page.getByRole('button', { name: 'New note' }).tap();
    await phone.page.getByRole('button', { name: 'Camera', exact: true }).tap();
    await take(phone.page);
    await phone.letWorkersRun(200);
    await phone.killTab();
    const page = await phone.openTab();
    const note = page.getByRole('button', { name: /^\d attachment/ });
    await note.tap();
    await expect(attached(page)).toHaveCount(1);
    // A third file would be a remnant of the photo that was taken again.
    await expect.poll(() => storedFiles(page)).toBe(2); // With its thumbnail.
    await page.reload();
    await phone.letWorkersRun(6000); // By then, what is left over would have come again.
    await expect(note).toContainText('1 attachment');
  });
}
