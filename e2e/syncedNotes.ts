import { expect, type Page } from '@playwright/test';
import type { FileServer } from './FileServer';
import { Finger } from './Finger';

export const openSettings = (page: Page) => page.getByRole('button', { name: 'Settings', exact: true }).tap();
const openNotes = (page: Page) => page.getByRole('button', { name: 'Notes', exact: true }).tap();
const notes = (page: Page) => page.getByRole('list', { name: 'Notes' });
export const note = (page: Page, title: string) => notes(page).getByRole('listitem').filter({ hasText: title });

/** While something is typed, the first tap only ends that. */
export async function goBack(page: Page): Promise<void> {
  const [back, title] = [page.getByRole('button', { name: 'Back', exact: true }), page.getByLabel('Title')];
  await expect(async () => {
    if (await back.isVisible()) await back.tap({ timeout: 500 });
    await expect(title).toHaveCount(0, { timeout: 2000 });
  }).toPass();
}

export async function connect(page: Page, server: FileServer): Promise<void> {
  await openSettings(page);
  await page.getByRole('button', { name: /^Sync Not set up/ }).tap();
  await page.getByLabel('WebDAV URL').fill(server.address);
  await page.getByLabel('Username').fill('anna');
  await page.getByLabel('Password', { exact: true }).fill(server.password);
  await page.getByRole('button', { name: 'Save' }).tap();
  await expect(page.getByRole('button', { name: /^Sync (Synced · \d|Waiting for source)/ })).toBeVisible();
  await openNotes(page);
}

/** Pulls the notes down far enough, and waits for what came. `meanwhile` happens before the finger leaves them. */
export async function refresh(page: Page, meanwhile = async () => {}): Promise<void> {
  const finger = await Finger.on(page);
  await finger.press(page.getByRole('main')); // Below the few notes: one that is held would be carried.
  await finger.move(0, 260);
  await meanwhile();
  await finger.lift();
  await expect(page.getByText('Sync complete')).toBeAttached(); // It is seen for a moment only.
}
