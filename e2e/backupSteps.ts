import { type Browser, expect, type Page } from '@playwright/test';
import { Finger } from './Finger';

export const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).tap();
export const openTab = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).tap();
export const goBack = (page: Page) => page.getByRole('button', { name: 'Back', exact: true }).tap();

export async function openManualBackup(page: Page): Promise<void> {
  await openTab(page, 'Settings');
  await tap(page, /^Backup & export/);
  await page.getByRole('tab', { name: 'Manual backup' }).tap();
}

/** A phone of somebody who has used the app: its first notes, with photos and backgrounds, and some of their own. */
export async function startUsedPhone(browser: Browser): Promise<Page> {
  const page = await (await browser.newContext()).newPage();
  await page.goto('/');
  await openTab(page, 'Skip');
  const notes = page.getByRole('list', { name: 'Notes' }).getByRole('listitem');
  const finger = await Finger.on(page);
  await finger.press(notes.filter({ hasText: 'Tips & Tricks' }));
  await finger.move(-60, 0);
  await finger.lift();
  await notes.filter({ hasText: 'Tips & Tricks' }).getByRole('button', { name: 'Delete', exact: true }).tap();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).tap();
  await expect(notes).toHaveCount(4);

  await notes.filter({ hasText: 'Getting Started' }).getByRole('button').tap();
  await tap(page, /^Set item reminder: 1/);
  await openTab(page, '1 hr');
  await openTab(page, 'Save');
  await goBack(page);

  await openTab(page, 'Settings');
  await tap(page, /^Appearance/);
  await page.getByRole('radio', { name: 'Dark' }).tap();
  await goBack(page);
  return page;
}
