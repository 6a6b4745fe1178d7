import { FileServer } from './FileServer';
import { Finger } from './Finger';
import { connect, refresh } from './syncedNotes';
import { expect, test } from './test';

test('whoever reads that notes could not be fetched pulls again at once', async ({ phone: { page } }) => {
  const server = await FileServer.start();
  await connect(page, server);
  await expect(page.getByRole('main')).toHaveCount(1); // The settings have gone.
  const result = page.getByRole('main').getByRole('status');
  const finger = await Finger.on(page);
  const pull = async () => {
    await finger.press(page.getByRole('main'));
    await finger.move(0, 260);
    await finger.lift();
  };
  server.refusesLogin = true;
  await pull();
  await expect(result).toHaveText('Authentication failed. Please check your credentials.');
  await page.touchscreen.tap(195, 600); // That alone is no wish.
  await expect(result).toHaveText('Authentication failed. Please check your credentials.');
  server.refusesLogin = false;
  await refresh(page);
  await expect(result).toHaveCount(0);
  server.end();
});
