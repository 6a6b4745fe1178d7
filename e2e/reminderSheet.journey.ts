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

  const hours = page.getByRole('slider', { name: 'Hours' });
  const before = Number(await hours.inputValue());
  const step = before < 12 ? 1 : -1;
  await hours.hover({ force: true });
  await page.mouse.wheel(0, 120 * step);
  await expect(hours, 'one hour for a notch of a wheel').toHaveValue(String(before + step));
  const minutes = page.getByRole('slider', { name: 'Minutes' });
  await minutes.press('End');
  await expect(minutes).toHaveValue('59');
  await minutes.press('Home');
  await expect(minutes).toHaveValue('0');
  await page.getByRole('button', { name: 'Save' }).tap();
  await expect(page.getByRole('status')).toHaveText(/^Reminder set: /);
});

test('on a phone held sideways, a reminder has all its settings in sight', async ({ openGallery }) => {
  const page = await openGallery('section=reminders');
  await page.getByRole('button', { name: 'New' }).tap();
  const sheet = page.getByRole('dialog');
  for (const [width, height] of [
    [667, 375],
    [740, 360],
    [932, 430],
  ] as const) {
    await page.setViewportSize({ width, height });
    for (const name of ['1 day', 'Every Day', 'Sync calendar', 'Save']) {
      await expect(sheet.getByText(name, { exact: true }), `${name} at ${width}`).toBeInViewport({ ratio: 1 });
    }
  }
});

test('a reminder that repeats has its quick times in sight, also sideways, and the chosen repetition', async ({
  openGallery,
}) => {
  const page = await openGallery('section=reminders');
  await page.setViewportSize({ width: 844, height: 390 });
  await page.getByRole('button', { name: 'Repeating' }).tap();
  await expect(page.getByRole('button', { name: '1 day' })).toBeInViewport({ ratio: 1 });
  const everyYear = page.getByRole('radio', { name: 'Every Year' });
  await everyYear.evaluate((chip: HTMLElement) => chip.click()); // `tap` would bring it into sight first.
  await expect(everyYear).toBeInViewport({ ratio: 1 });
});
