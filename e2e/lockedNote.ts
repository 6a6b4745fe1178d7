import type { Locator, Page } from '@playwright/test';
import type { Phone } from './Phone';
import { expect } from './test';

export const passcode = '204681';
export const note = 'Secret plan';

export const lockOf = (page: Page) => page.getByRole('dialog', { name: 'Corvelin is locked' });

export async function enter(area: Page | Locator, digits: string): Promise<void> {
  for (const digit of digits) await area.getByRole('button', { name: digit, exact: true }).tap();
}

export async function unlock(page: Page): Promise<void> {
  await enter(lockOf(page), passcode);
  await expect(lockOf(page)).toBeHidden();
}

export async function failFiveTimes(page: Page): Promise<void> {
  for (let time = 0; time < 5; time++) {
    await enter(lockOf(page), '999999');
    await expect(lockOf(page).getByText(time < 4 ? 'Incorrect passcode' : 'Try again in')).toBeVisible();
  }
}

export async function openLockSettings(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Settings', exact: true }).tap();
  await page.getByRole('button', { name: /^App Lock/ }).tap();
}

/** Writes a note and switches the lock on; ends on the notes. */
export async function lockNote({ page }: Phone): Promise<void> {
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByRole('textbox', { name: 'Title' }).fill(note);
  await page.goBack();
  await page.goBack();
  await openLockSettings(page);
  await page.getByRole('switch', { name: 'Enable app lock' }).tap();
  await enter(page.getByRole('dialog', { name: 'Set a 6-digit passcode' }), passcode);
  await enter(page.getByRole('dialog', { name: 'Confirm passcode' }), passcode);
  await expect(page.getByRole('switch', { name: 'Enable app lock' })).toBeChecked();
  await page.getByRole('button', { name: 'Back', exact: true }).tap();
  await page.getByRole('button', { name: 'Notes', exact: true }).tap();
  await expect(page.getByText(note)).toBeVisible();
}

/** What a screen reader, or somebody with the developer tools, finds on the page. */
export async function readOut(page: Page): Promise<string> {
  const devTools = await page.context().newCDPSession(page);
  const { nodes } = await devTools.send('Accessibility.getFullAXTree');
  return nodes.map(({ name }) => name?.value ?? '').join('\n');
}
