/*
 * Lets a FakeWeb answer the app's question about versions and checks what the user gets to see.
 * The announcement is set before the reload, because the app asks when it starts; later it asks
 * again when the user wants it.
 */
import { announcement, FakeWeb } from './FakeWeb';
import { expect, test } from './test';

/**
 * The two numbers decide the outcome: '9.0' and '0.1' recommend an update, '9.0' twice demands it,
 * and '0.1' twice leaves nothing to say.
 */
const announce = (latest: string, minSupported: string) => {
  const direct = { latest, minSupported, storeUrl: 'https://corvelin.example/get' };
  return { body: JSON.stringify({ schemaVersion: 1, android: { direct } }) };
};

test('a new version is recommended once, and whenever the user asks', async ({ phone }) => {
  const { page } = phone;
  const web = await FakeWeb.start(phone.context);
  web.pages.set(announcement, announce('9.0', '0.1'));
  await page.reload();
  const recommendation = page.getByRole('alertdialog', { name: 'Update available' });
  await recommendation.getByRole('button', { name: 'Later' }).tap();
  await expect(recommendation).toHaveCount(0);

  await page.getByRole('button', { name: 'Settings' }).tap();
  await page.getByRole('button', { name: /^About/ }).tap();
  await page.getByRole('button', { name: 'Check for updates' }).tap();
  // Later was tapped for this same version, but a check by hand shows it again.
  await expect(recommendation).toContainText('9.0');
  await recommendation.getByRole('button', { name: 'Later' }).tap();
  web.pages.set(announcement, announce('0.1', '0.1'));
  await page.getByRole('button', { name: 'Check for updates' }).tap();
  await expect(page.getByText("You're on the latest version.")).toBeVisible();
});

test('the news of a new version waits until what is being written is done and left', async ({ phone }) => {
  const { page } = phone;
  (await FakeWeb.start(phone.context)).pages.set(announcement, announce('9.0', '0.1'));
  // Waits from before the reload, so the request cannot slip by. The address asked for stands
  // encoded in a header; requests without that header do not match.
  const asked = page.waitForEvent('requestfinished', (request) => {
    return decodeURIComponent(request.headers()['relay-request'] ?? '').includes(announcement);
  });
  await page.reload();
  await page.getByRole('button', { name: 'New note' }).tap();
  // The answer is there before the first key, so a dialog that did not wait would interrupt the
  // typing.
  await asked;
  const text = 'buy milk and bread and call the dentist';
  await page.keyboard.type(text, { delay: 30 });
  await expect(page.getByRole('textbox', { name: 'Task' })).toHaveValue(text);
  const back = page.getByRole('button', { name: 'Back', exact: true });
  await back.tap(); // Ends the writing.
  await back.tap();
  await expect(page.getByRole('alertdialog', { name: 'Update available' })).toBeVisible();
  await expect(back).toHaveCount(0);
});

test('a version that is no longer supported can only be updated', async ({ phone }) => {
  const { page } = phone;
  (await FakeWeb.start(phone.context)).pages.set(announcement, announce('9.0', '9.0'));
  await page.reload();
  const update = page.getByRole('button', { name: 'Update now' });
  await expect(page.getByRole('heading', { name: 'Update required' })).toBeVisible();
  // Going back, Escape and another address are tried in turn, and none may lead past the demand.
  await page.goBack();
  await page.keyboard.press('Escape');
  await page.evaluate(() => {
    location.hash = '#new_note';
  });
  await expect(update).toBeInViewport();
  // Set for the whole context, so it also answers the new window that the button opens.
  await page.context().route('https://corvelin.example/**', (route) => route.fulfill({ body: 'Here it is' }));
  const [shop] = await Promise.all([page.waitForEvent('popup'), update.tap()]);
  await expect(shop.getByText('Here it is')).toBeVisible();
  await expect(update).toBeInViewport();
});
