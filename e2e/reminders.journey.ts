import { expect, test } from './test';
import { writeTodos } from './writeTodos';

test.use({ permissions: ['notifications'], time: '2026-03-05T08:00+01:00', serviceWorkers: 'allow' });

test('a reminder rings at its time, and a tap on it opens its todo', async ({ phone }) => {
  const { page } = phone;
  const back = page.getByRole('button', { name: 'Back', exact: true });
  const milk = page.getByRole('checkbox', { name: 'Milk' });
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByRole('button', { name: 'Add todo', exact: true }).tap();
  await page.keyboard.insertText('Milk');
  await page.goBack(); // Ends writing.
  await page.getByRole('button', { name: 'Set item reminder: Milk' }).tap();
  await page.getByRole('button', { name: '1 hr' }).tap();
  await page.getByRole('button', { name: 'Save' }).tap();
  await expect(page.getByRole('button', { name: 'Reminder: Today 09:00: Milk' })).toBeVisible();
  await back.tap();
  await expect(milk).toBeHidden();
  expect(await phone.notifications()).toEqual([]);

  await phone.letAnHourPass();
  const ringing = { title: 'Task reminder', body: 'Milk', data: expect.stringMatching(/^message:/) };
  await expect.poll(() => phone.notifications()).toEqual([ringing]);
  const [{ data: reminder } = { data: '' }] = await phone.notifications();
  await phone.tapNotification('Milk');
  await expect(milk).toBeVisible();
  expect(await phone.notifications()).toEqual([]);

  await back.tap();
  await expect(milk).toBeHidden();
  await page.goto(`/#${new URLSearchParams({ reminder })}`); // What a tap opens when no page is there.
  await expect(milk).toBeVisible();
});

test('a phone that nobody allowed to notify says so once, and in the schedule until it is allowed', async ({
  page,
}) => {
  await page.goto('/#empty');
  await writeTodos(page, ['Milk']);
  await page.getByRole('button', { name: 'Set item reminder: Milk' }).tap();
  await page.getByRole('button', { name: '1 wk' }).tap();
  await page.getByRole('button', { name: 'Save' }).tap();
  await expect(page.getByText(/^Reminder set/)).toBeVisible();

  // As on another phone that got this reminder by synchronising, and which nothing can wake.
  await page.addInitScript(() => {
    Reflect.deleteProperty(globalThis, 'PushManager');
    let permission = 'default';
    Object.defineProperty(Notification, 'permission', { get: () => permission });
    Notification.requestPermission = async () => {
      permission = 'granted';
      return permission as NotificationPermission;
    };
  });
  await page.reload();
  const notice = page.getByRole('alertdialog', { name: 'Reminders do not ring here' });
  await expect(notice.getByText('ring only while Corvelin is open')).toBeVisible();
  await notice.getByRole('button', { name: 'Not now' }).tap();
  await page.getByRole('button', { name: 'Schedule' }).tap();
  const banner = page.getByRole('button', { name: 'Reminders do not ring here Allow notifications' });
  await banner.tap();
  await expect(banner).toHaveCount(0);
});
