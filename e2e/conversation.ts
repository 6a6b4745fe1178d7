import type { Locator, Page } from '@playwright/test';
import { expect } from './test';

export async function startChat(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  await page.getByRole('button', { name: 'New conversation' }).tap();
  await expect(page.getByRole('textbox', { name: 'Type your idea...' })).toBeVisible();
}

export async function write(page: Page, text: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Type your idea...' }).fill(text);
}

export function messages(page: Page): Locator {
  return page.getByRole('list', { name: 'Chat' }).getByRole('paragraph');
}
