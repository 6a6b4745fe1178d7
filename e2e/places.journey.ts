import type { Page } from '@playwright/test';
import { Finger } from './Finger';
import { expect, test } from './test';

const tower = { type: 'location', latitude: 31.2304167, longitude: 121.4737, name: 'Shanghai Tower', address: null };

test('a place in a chat and in a note is shown, opened in a map app and shared', async ({ phone }) => {
  const { page } = phone;
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  await page.getByRole('button', { name: 'New conversation' }).tap();
  await sendPlace(page, { ...tower, snapshotPath: null });

  const place = page.getByRole('button', { name: /^Shanghai Tower/ });
  await expect(place).toBeVisible();
  await expect(page.locator('.link-previews')).toHaveCount(0); // Its name is no address.
  await place.tap();
  const sheet = page.getByRole('dialog', { name: 'Shanghai Tower' });
  await expect(sheet).toContainText('31.23042, 121.47370');
  await expect(sheet).toContainText('31.230417, 121.473700');
  await sheet.getByRole('button', { name: 'Open in Maps' }).tap();
  await phone.context.route('https://www.google.com/**', (route) => route.fulfill({ body: 'A map' }));
  const opened = phone.context.waitForEvent('page');
  await page.getByRole('button', { name: 'Google Maps' }).tap();
  expect((await opened).url()).toContain('query=31.2304167,121.4737');
  await (await opened).close();
  await sheet.getByRole('button', { name: 'Close' }).last().tap();

  await page.getByRole('button', { name: 'Back', exact: true }).tap();
  await page.getByRole('button', { name: 'Notes', exact: true }).tap();
  await page.getByRole('button', { name: /^1 attachment/ }).tap();
  const tile = page.getByRole('list', { name: 'Attachments' }).getByRole('button', { name: /^Shanghai Tower/ });
  await page.evaluate(() => {
    const share = async (content: ShareData) => Object.assign(window, { shared: content.text });
    Object.assign(navigator, { share, canShare: () => true });
  });
  const finger = await Finger.on(page);
  await finger.hold(tile);
  await finger.lift();
  await page.getByRole('button', { name: 'Share' }).tap();
  const shared = () => page.evaluate(() => Reflect.get(window, 'shared'));
  await expect.poll(shared).toBe('Shanghai Tower\nhttps://maps.apple.com/?q=Shanghai%20Tower&ll=31.2304167,121.4737');

  await tile.tap();
  await sheet.getByRole('button', { name: 'Open in Maps' }).tap();
  await page.getByRole('button', { name: 'Amap' }).tap();
  await expect(page.getByRole('status')).toContainText('Map application not detected');
});

/** Sends a message that has a place, as other devices may. */
async function sendPlace(page: Page, attachment: object): Promise<void> {
  await page.evaluate((place) => {
    const { postMessage } = Worker.prototype;
    Worker.prototype.postMessage = function (call: Record<string, unknown>, ...others: unknown[]) {
      if (call.method !== 'sendMessage') return Reflect.apply(postMessage, this, [call, ...others]);
      Worker.prototype.postMessage = postMessage;
      const message = { ...Object(Object(call.values)[0]), type: 'media', contentType: 'location', attachment: place };
      return Reflect.apply(postMessage, this, [{ ...call, values: [message] }, ...others]);
    };
  }, attachment);
  await page.getByRole('textbox', { name: 'Type your idea...' }).fill('tower.example.org');
  await page.getByRole('button', { name: 'Send' }).tap();
}
