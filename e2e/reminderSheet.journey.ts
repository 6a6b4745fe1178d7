import { expect } from '@playwright/test';
import { Finger } from './Finger';
import { test } from './galleryTest';

test('taps on a quick time add up and stand on the wheels, which a finger turned before', async ({ openGallery }) => {
  const page = await openGallery('section=reminders');
  await page.getByRole('button', { name: 'New' }).tap();
  const days = page.getByRole('slider', { name: 'Days' });
  await expect(days).toHaveAttribute('aria-valuetext', /Today|Tomorrow/);

  const oneDay = page.getByRole('button', { name: '1 day' });
  const finger = await Finger.on(page);
  await finger.press(days);
  await finger.move(0, -330, 7);
  const spun = finger.lift();
  await finger.press(oneDay);
  await finger.lift();
  await spun;
  await expect(days).toHaveAttribute('aria-valuetext', 'Tomorrow');
  await oneDay.tap();
  await expect(days).toHaveValue('2');
  await expect(days.locator('..')).toHaveJSProperty('scrollTop', 84);
  await page.getByRole('button', { name: 'Save' }).tap();
  await expect(page.getByRole('status')).toHaveText(/^Reminder set: /);
});
