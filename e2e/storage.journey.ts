import { expect, test } from './test';

for (const place of ['online', 'offline']) {
  test(`${place}, a tab killed while its user types loses no letter`, async ({ phone }) => {
    if (place === 'offline') await phone.goOffline();
    await phone.page.getByRole('button', { name: 'New note' }).tap();
    await phone.page.getByLabel('Title').pressSequentially('Buy oat milk', { delay: 30 });
    await phone.letWorkersRun(100);
    await phone.killTab();
    const page = await phone.openTab();
    await expect(page.getByText('Buy oat milk')).toBeVisible();
  });
}

test('a second tab waits, takes over on request, and both keep their changes', async ({ phone }) => {
  const first = phone.page;
  await first.getByRole('button', { name: 'New note' }).tap();
  await first.getByLabel('Title').fill('Written first');

  const second = await phone.openTab();
  await expect(second.getByRole('heading', { name: 'open in another tab' })).toBeVisible();
  await second.getByRole('button', { name: 'Use here' }).tap();
  await second.getByRole('button', { name: 'New note' }).tap();
  await second.getByLabel('Title').fill('Written second');
  await expect(first.getByRole('heading', { name: 'open in another tab' })).toBeVisible();

  await phone.letWorkersRun(100);
  await second.close(); // The first goes on by itself.
  await expect(first.getByText('Written first')).toBeVisible();
  await expect(first.getByText('Written second')).toBeVisible();
});
