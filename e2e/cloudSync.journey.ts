import type { Page } from '@playwright/test';
import { callApp, installCloudShell, TestNativeCloud } from './CloudShell';
import { expect, test } from './test';

const openSettings = (page: Page) => page.getByRole('button', { name: 'Settings', exact: true }).tap();
const openNotes = (page: Page) => page.getByRole('button', { name: 'Notes', exact: true }).tap();
const notes = (page: Page) => page.getByRole('list', { name: 'Notes' });

async function write(page: Page, title: string): Promise<void> {
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByLabel('Title').fill(title);
  const [back, field] = [page.getByRole('button', { name: 'Back', exact: true }), page.getByLabel('Title')];
  await expect(async () => {
    if (await back.isVisible()) await back.tap({ timeout: 500 });
    await expect(field).toHaveCount(0, { timeout: 2000 });
  }).toPass();
}

async function useCloud(page: Page): Promise<void> {
  await openSettings(page);
  await page.getByRole('button', { name: /^Sync Not set up/ }).tap();
  await page.getByRole('radio', { name: 'iCloud' }).tap();
  await page.getByRole('button', { name: 'Save' }).tap();
  await expect(page.getByRole('button', { name: /^Sync Synced · \d/ })).toBeVisible();
  await openNotes(page);
}

test("notes go through the phone's own cloud, which can be mended from either side", async ({ phone, otherPhone }) => {
  const cloud = new TestNativeCloud();
  const [page, other] = [phone.page, otherPhone.page];
  const shell = await installCloudShell(phone.context, cloud);
  await installCloudShell(otherPhone.context, cloud);
  for (const each of [page, other]) await each.reload();

  await write(page, 'Trip');
  await useCloud(page);
  await useCloud(other);
  await expect(notes(other).getByText('Trip')).toBeVisible();
  await write(page, 'Shopping');
  await expect.poll(() => cloud.records.size).toBe(5);
  expect(await callApp(other, 'remoteChangeNotification')).toBe(true);
  await expect(notes(other).getByText('Shopping')).toBeVisible();

  await openSettings(page);
  await page.getByRole('button', { name: /^Sync Synced/ }).tap();
  shell.accountStatus = 'no_account';
  await callApp(page, 'accountStatusChanged');
  await expect(page.getByText('Sign in to iCloud on this device')).toBeVisible();
  await page.getByRole('button', { name: 'Open Settings' }).tap();
  await expect.poll(() => shell.calls).toContain('openAppSettings');
  shell.accountStatus = 'available';
  await callApp(page, 'accountStatusChanged');
  await expect(page.getByText('Sign in to iCloud on this device')).toHaveCount(0);

  await page.getByRole('button', { name: 'iCloud Sync Repair' }).tap();
  await page.getByRole('button', { name: 'Clear iCloud records' }).tap();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Clear iCloud records' }).tap();
  await expect(page.getByText('iCloud records cleared and sync paused')).toBeVisible();
  expect(cloud.records.size).toBe(0);
  await page.getByRole('button', { name: 'Rebuild iCloud from local' }).tap();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Rebuild iCloud from local' }).tap();
  await expect(page.getByText('iCloud records rebuilt from this device')).toBeVisible();
  expect(cloud.records.size).toBe(5);
  await page.getByRole('button', { name: 'Replace local from iCloud' }).tap();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Replace local from iCloud' }).tap();
  await expect(page.getByText('Local notes rebuilt from iCloud')).toBeVisible();
  await page.goBack();
  await openNotes(page);
  await expect(notes(page).getByText('Shopping')).toBeVisible();
});

test.describe('with its service worker', () => {
  test.use({ serviceWorkers: 'allow' });

  test('a browser offers no cloud and fetches nothing of it', async ({ phone: { page } }) => {
    await openSettings(page);
    await page.getByRole('button', { name: /^Sync Not set up/ }).tap();
    await expect(page.getByLabel('WebDAV URL')).toBeVisible();
    await expect(page.getByRole('radio', { name: 'iCloud' })).toHaveCount(0);
    await page.evaluate(() => navigator.serviceWorker.ready);
    const kept = await page.evaluate(async () => {
      const [name = ''] = await caches.keys();
      return (await (await caches.open(name)).keys()).map(({ url }) => url);
    });
    expect(kept.filter((url) => /createSync/.test(url))).toHaveLength(1);
    expect(kept.filter((url) => /cloudBackends|cloudViews|NativeShell/.test(url))).toEqual([]);
  });
});
