import { Finger } from './Finger';
import { HomeScreen } from './HomeScreen';
import { expect, test } from './test';

test.use({ permissions: ['notifications'] });

test('a tick on a widget reaches the note, with the app open, in another tab or closed', async ({ phone }) => {
  const app = phone.page;
  const homePage = await phone.context.newPage();
  await homePage.goto('/manifest.webmanifest'); // Of the app's address, without the app.
  const home = new HomeScreen(homePage);
  const upcoming = () => home.titles('upcoming_reminders');
  const open = () => home.titles('inbox_todos');

  await app.bringToFront();
  await app.getByRole('button', { name: 'New note' }).tap();
  await app.getByRole('button', { name: 'Add todo', exact: true }).tap();
  for (const text of ['Milk', 'Tea', 'Bread', 'Eggs']) {
    await app.keyboard.insertText(text);
    await app.keyboard.press('Enter');
  }
  await app.goBack(); // Ends writing.
  await app.getByRole('button', { name: 'Set item reminder: Milk' }).tap();
  await app.getByRole('button', { name: '1 hr' }).tap();
  await app.getByRole('button', { name: 'Save' }).tap();
  const reminder = app.getByRole('button', { name: /^Reminder: .*Milk/ });
  await expect(reminder).toBeVisible();
  await expect.poll(upcoming).toEqual(['Milk']);
  await expect.poll(open).toEqual(['Eggs', 'Bread', 'Tea']);

  await home.tick('upcoming_reminders', 'Milk');
  await expect(app.getByRole('checkbox', { name: 'Milk' })).toBeChecked();
  await expect(reminder).toBeHidden();
  await expect.poll(upcoming).toEqual([]);
  await expect.poll(async () => (await home.read('weekly_done')).count).toBe(1);

  const second = await phone.openTab();
  await expect(second.getByRole('button', { name: 'Use here' })).toBeVisible();
  await home.tick('inbox_todos', 'Tea');
  await expect.poll(open).toEqual(['Eggs', 'Bread']);
  await second.close();

  const { threadId } = (await home.read('inbox_todos')).items[0];
  await app.close();
  await home.tick('inbox_todos', 'Bread');
  await homePage.goto(`/#open_thread=${threadId}`); // What a tap on the widget opens.
  await expect(homePage.getByRole('checkbox', { name: 'Eggs' })).toBeVisible();
  expect(await homePage.getByRole('checkbox', { name: 'Bread' }).isChecked()).toBe(true); // From the first moment.
  await expect.poll(open).toEqual(['Eggs']);
});

for (const width of [300, 390]) {
  test(`the gallery shows each widget in all its sizes, ${width} px wide`, async ({ phone }) => {
    const { page } = phone;
    await page.setViewportSize({ width, height: 844 });
    await page.getByRole('button', { name: 'Settings' }).tap();
    await page.getByRole('button', { name: /^Display/ }).tap();
    await page.getByRole('button', { name: 'Home screen widgets' }).tap();
    await expect(page.getByText('This browser has no home screen widgets.')).toBeVisible();
    const medium = { width: width - 64, height: Math.round(((width - 64) * 170) / 364) };
    const large = { ...medium, height: Math.round(((width - 64) * 382) / 364) };
    const small = { width: 158, height: 158 };
    const widgets = {
      Countdown: [medium, small, large],
      'Note tasks': [medium, large],
      'Priority quadrants': [medium, small, large],
      'Recent notes': [medium, large],
      'Recent chats': [medium, large],
      'Quick capture': [small],
      'Done this week': [small],
      'Quick create': [medium],
    };
    for (const [name, sizes] of Object.entries(widgets)) {
      await page.getByRole('button', { name, exact: true }).tap();
      const detail = page.getByRole('dialog', { name });
      await expect(detail.getByRole('heading', { name })).toBeVisible();
      const shown = await detail.locator('.widget-preview').evaluateAll((previews) =>
        previews.map((preview) => {
          const { width, height, bottom } = preview.getBoundingClientRect();
          const parts = [...preview.querySelectorAll('*')].map((part) => part.getBoundingClientRect().bottom);
          return { width: Math.round(width), height: Math.round(height), isCut: Math.max(...parts) > bottom };
        }),
      );
      expect(shown, name).toEqual(sizes.map((size) => ({ ...size, isCut: false })));
      await detail.locator('.widget-preview').first().tap(); // It only shows something; the rest can still be used.
      await detail.getByRole('button', { name: 'How to add to home screen' }).tap({ trial: true });
      await page.touchscreen.tap(8, 300); // Beside it.
      await expect(detail).toHaveCount(0);
    }

    await page.getByRole('button', { name: 'Countdown' }).tap();
    const previews = page.getByRole('dialog').locator('.widget-preview');
    const finger = await Finger.on(page);
    await finger.press(previews.first());
    await finger.move(-width * 0.6, 0);
    await finger.lift();
    await expect(previews.nth(1)).toBeInViewport({ ratio: 1 });
    await page.getByRole('button', { name: 'How to add to home screen' }).tap();
    const steps = page.getByRole('dialog', { name: 'How to add to home screen' }).getByRole('listitem');
    await expect(steps).toHaveCount(3);
    await page.goBack();
    await page.goBack();
    await expect(page.getByRole('dialog')).toHaveCount(0);
  });
}
